/*
 * Adapts the general text field wrapper with default sizes, shadow, caret and selection handling.
 * Setting up takes a text-input lock and disposal gives it back; the input manager counts locks,
 * so the two must stay paired or keys and the right button remain blocked.
 */
#include "system/input/DisplayListTextWrapper.h"

#include <algorithm>
#include <cstddef>
#include <string>
#include <utility>

#include "support/Numbers.h"
#include "system/app/display/StageTextField.h"
#include "system/input/InputManager.h"

namespace quellan {
namespace {

constexpr Rectangle DEFAULT_VIEW_PORT{0, 0, 200, 100};
constexpr int DEFAULT_FONT_SIZE = 20;

} // namespace

DisplayListTextWrapper::DisplayListTextWrapper(std::string text, std::optional<Rectangle> viewPort)
    : TextFieldWrapper(std::move(text), viewPort.value_or(DEFAULT_VIEW_PORT), false) {}

void DisplayListTextWrapper::setUp() {
    TextFieldWrapper::setUp();
    setFontSize(DEFAULT_FONT_SIZE);
    InputManager::instance().textInputLock();
}

void DisplayListTextWrapper::onDispose() {
    // The manager may already be gone, and then there is no lock to return.
    if (InputManager* input = InputManager::existing()) {
        input->textInputUnlock();
    }
    TextFieldWrapper::onDispose();
}

void DisplayListTextWrapper::focus() {
    TextFieldWrapper::focus();
    const std::size_t end = field().editor().length();
    field().setSelection(end, end);
}

void DisplayListTextWrapper::setShadow(bool shadow) {
    // Changes a copy of the whole format, so the other settings survive.
    TextFormat format = field().format();
    format.shadow = shadow;
    field().setFormat(format);
}

int DisplayListTextWrapper::textHeight() const {
    return toInt(field().textHeight());
}

void DisplayListTextWrapper::setSelection(int begin, int end) {
    // Negative positions become 0: (-1, 5) selects from 0 to 5.
    field().setSelection(std::max(begin, 0), std::max(end, 0));
}

} // namespace quellan
