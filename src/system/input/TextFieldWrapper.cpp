/*
 * Holds the text and frame from the constructor until `setUp` makes the field, fills it and puts
 * it on the stage's layer. From then on calls go straight to the field, and its changes and keys
 * come back as the wrapper's own events. The setters and `text` use the field without a check, so
 * they need `setUp` to have run.
 */
#include "system/input/TextFieldWrapper.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "system/app/Stage.h"
#include "system/app/StageEvent.h"
#include "system/app/display/StageContainer.h"
#include "system/app/display/StageTextField.h"

namespace quellan {
namespace {

// Changes one property in a copy of the format and sets the whole copy, so the other properties
// keep their values. `T` is deduced from both arguments, so the value must have exactly the
// property's type.
template <class T>
void restyle(StageTextField& field, T TextFormat::*property, T value) {
    TextFormat format = field.format();
    format.*property = value;
    field.setFormat(format);
}

platform::TextAlign alignmentNamed(std::string_view name) {
    if (name == "center") {
        return platform::TextAlign::Center;
    }
    // Any name other than "center" and "right" means left, including an empty one or one in
    // capitals.
    return name == "right" ? platform::TextAlign::Right : platform::TextAlign::Left;
}

} // namespace

TextFieldWrapper::TextFieldWrapper(std::string text, const Rectangle& viewPort, bool multiline)
    : mInitialText(std::move(text)), mInitialViewPort(viewPort), mMultiline(multiline) {}

void TextFieldWrapper::setUp() {
    InputWrapper::setUp();
    mField = registerObject(make<StageTextField>(mMultiline));
    mField->setText(std::exchange(mInitialText, {}));
    mField->setFrame(mInitialViewPort);
    Stage::instance().layer().addChild(mField);
    // Listening starts only after the text and frame are set, so what the field dispatches during
    // those calls is not passed on as a change by the user.
    registerXEventListener(*mField, StageTextField::CHANGE, &TextFieldWrapper::onChange);
    // The handler is the one that the base registers for the stage's key presses, so Enter and Tab
    // are reported from either source.
    registerXEventListener(*mField, StageTextField::KEY_TAKEN, &TextFieldWrapper::onKey);
}

void TextFieldWrapper::onChange() {
    dispatchSimpleXEvent(CHANGE_EVENT);
}

void TextFieldWrapper::focus() {
    mField->focus();
}

void TextFieldWrapper::setViewPort(const Rectangle& viewPort) {
    mField->setFrame(viewPort);
}

void TextFieldWrapper::setVisible(bool visible) {
    mField->setVisible(visible);
}

void TextFieldWrapper::setDisplayAsPassword(bool masked) {
    mField->setMasked(masked);
}

void TextFieldWrapper::setTextAlign(std::string_view align) {
    restyle(*mField, &TextFormat::align, alignmentNamed(align));
}

void TextFieldWrapper::setFontSize(int size) {
    // Keeps the size at 1 or more: 0 and -3 both become 1.
    restyle(*mField, &TextFormat::size, std::max(size, 1));
}

void TextFieldWrapper::setColor(std::uint32_t rgb) {
    restyle(*mField, &TextFormat::color, rgb);
}

std::string TextFieldWrapper::text() const {
    return mField->editor().text();
}

void TextFieldWrapper::setText(std::string_view text) {
    mField->setText(text);
}

} // namespace quellan
