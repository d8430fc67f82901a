/*
 * Fills in what the caller left out, a small default frame and the "default" keyboard type, and
 * leaves the field itself to the base class.
 */
#include "system/input/StageTextWrapper.h"

#include <string>
#include <utility>

#include "system/app/display/StageTextField.h"

namespace quellan {
namespace {

constexpr Rectangle DEFAULT_VIEW_PORT{10, 10, 20, 20};

} // namespace

StageTextWrapper::StageTextWrapper(std::string text, std::optional<Rectangle> viewPort, std::string softKeyboardType,
                                   std::string returnKeyLabel, bool multiline)
    : TextFieldWrapper(std::move(text), viewPort.value_or(DEFAULT_VIEW_PORT), multiline),
      mSoftKeyboardType(softKeyboardType.empty() ? "default" : std::move(softKeyboardType)),
      mReturnKeyLabel(std::move(returnKeyLabel)) {}

// Reads the field's present format, so it may be called only once `setUp` has made the field.
int StageTextWrapper::textHeight() const {
    return field().format().size;
}

} // namespace quellan
