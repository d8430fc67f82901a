/*
 * Switches an input between drawing its own text and showing a platform field over it; a valid
 * `mInput` is what marks the second state. Opening asks any other input to close through an event
 * of the UI root, then builds the field from the text's style and listens to both root and field.
 * Each edit is stored at once, so closing has nothing to copy back and simply drops the field.
 * While it is open, `draw` moves the field along with the element instead of drawing glyphs.
 */
#include "system/UI/XTextInput.h"

#include <algorithm>
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "support/Numbers.h"
#include "system/UI/XScreen.h"
#include "system/UI/XUIManager.h"
#include "system/UI/events/XUITouchAction.h"
#include "system/UI/events/XUITouchEvent.h"
#include "system/gfx/RenderManager.h"
#include "system/input/StageTextWrapper.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

/// Sent by the UI root, so that an input that is open gives up the focus.
constexpr EventType CLOSE_EVENT = "XTextInput:close";
constexpr double PLACEHOLDER_ALPHA = 0.5;
constexpr double FONT_GROWTH_ON_RESIZE = 7;

/// In the order of the layout, without those of the screens within.
void collectInputs(XDisplayObject& parent, std::vector<XTextInput*>& inputs) {
    for (XDisplayObject* child : parent.children()) {
        // Skips the whole branch, so inputs inside a hidden or disabled parent are left out as
        // well.
        if (!child->visible() || !child->enabled() || dynamic_cast<XScreen*>(child)) {
            continue;
        }
        if (auto* input = dynamic_cast<XTextInput*>(child)) {
            inputs.push_back(input);
        }
        collectInputs(*child, inputs);
    }
}

} // namespace

XTextInput::XTextInput(XLibrary* context, LayoutRef tag) : XText(context, std::move(tag)) {}

// Defined here because the header only declares `InputWrapper`, which the reference to the field
// needs complete.
XTextInput::~XTextInput() = default;

const std::string& XTextInput::text() const {
    return isInitialText() ? mPlaceholder : enteredText();
}

void XTextInput::setPlainText(std::string_view text) {
    // An open field shows its own copy of the text, so it has to be told too. `setText` also ends
    // up here.
    if (isInputMode()) {
        mInput->setText(text);
    }
    XText::setPlainText(text);
}

void XTextInput::setInitialText(std::string_view textOrKey) {
    // The key is kept for `getAttribValue`; the translation made here is what gets shown.
    mInitialText = textOrKey;
    mPlaceholder = Loca::translate(textOrKey);
    invalidateLines();
}

bool XTextInput::isInputMode() const {
    // The field can be disposed from elsewhere while the reference remains, so a reference alone
    // proves nothing.
    return mInput && mInput->valid();
}

void XTextInput::showTextInput(bool show) {
    if (show == isInputMode() || !valid()) {
        return;
    }
    closeField(); // also lets go of a field that was disposed from elsewhere
    if (show) {
        openField();
    }
}

void XTextInput::closeOpenField() {
    if (XUIManager* root = XUIManager::existing()) {
        // Reaches only inputs with an open field, since `openField` registers for this event and
        // `closeField` releases it.
        root->dispatchSimpleXEvent(CLOSE_EVENT);
    }
}

void XTextInput::applyValue(Attrib key, const Value& value) {
    switch (key) {
        case Attrib::Multiline:
            return setMultiline(value.truthy());
        case Attrib::InitialText:
            return setInitialText(value.toText());
        case Attrib::InputType:
            return setInputType(value.textView());
        default:
            return XText::applyValue(key, value);
    }
}

Value XTextInput::getAttribValue(Attrib key) const {
    switch (key) {
        case Attrib::Multiline:
            return mMultiline;
        case Attrib::InitialText:
            return mInitialText;
        case Attrib::InputType:
            return mInputType;
        default:
            return XText::getAttribValue(key);
    }
}

void XTextInput::update() {
    if (const XScreen* screen = isInputMode() ? ancestor<XScreen>() : nullptr; screen && screen->isClosed()) {
        closeField(); // It would not fade with its screen.
    }
    XText::update();
}

void XTextInput::draw() {
    if (isInputMode()) {
        // The field lies over the interface, so it still reaches its place in this frame, even if it is the first.
        recordGlobalTransform(RenderManager::instance().translationMatrix());
        placeField();
    } else {
        XText::draw();
    }
}

void XTextInput::onTouchAction(const XUITouchAction& action, bool notifyParent) {
    // The press must have begun here too: a finger that slides in from elsewhere and lifts opens
    // nothing.
    if (action.type == XUITouchAction::RELEASE && XUIManager::instance().wasPressed(*this)) {
        showTextInput();
    } else if (action.type == XUITouchAction::MOVE) {
        XUIManager::instance().setCursor(XUIManager::MOUSE_CURSOR_TEXT);
    } else if (action.type == XUITouchAction::MOVE_OUT) {
        XUIManager::instance().setCursor(XUIManager::MOUSE_CURSOR_STANDARD);
    }
    XText::onTouchAction(action, notifyParent);
}

double XTextInput::glyphAlpha() const {
    return isInitialText() ? PLACEHOLDER_ALPHA : 1;
}

void XTextInput::openField() {
    // Has to come before the registration below; otherwise this input would receive its own close
    // event and lose the listeners just added.
    closeOpenField();
    XUIManager& root = XUIManager::instance();
    registerXEventListener(root, CLOSE_EVENT, &XTextInput::closeField);
    registerXEventListener(root, XUITouchEvent::TOUCH_OBJECT, &XTextInput::onTouchObject);
    registerXEventListener(root, XUIManager::RESIZE_EVENT, &XTextInput::onResize);

    // Starts from the entered text, as `text()` would put the placeholder into the field as if it
    // had been typed.
    mInput = registerObject(make<StageTextWrapper>(enteredText(), std::nullopt, mInputType, "default", mMultiline));
    mInput->setTextAlign(alignName(hAlignText()));
    mInput->setFontFamily("Font A");
    // The field is measured on the screen, not on the canvas: size 12 at a scale of 1.5 becomes
    // 18.
    mInput->setFontSize(toInt(textSize() * root.scale()));
    mInput->setColor(textColor());
    mInput->setShadow(shadow());
    // The base version on purpose: the override is false while the input is empty, and what is
    // typed next would then appear unmasked.
    mInput->setDisplayAsPassword(XText::showAsPassword());
    placeField();
    mInput->focus();
    registerXEventListener(*mInput, InputWrapper::CHANGE_EVENT, &XTextInput::onFieldChange);
    registerXEventListener(*mInput, InputWrapper::ENTER_EVENT, [this] { dispatchSimpleXEvent(ENTER_EVENT); });
    registerXEventListener(*mInput, InputWrapper::TAB_EVENT, &XTextInput::onTab);
}

void XTextInput::closeField() {
    // Drops the close, touch and resize listeners together. `openField` adds them again.
    releaseXEventListeners(&XUIManager::instance());
    kill(mInput);
}

void XTextInput::placeField() {
    Rectangle viewPort = XUIManager::instance().scaleRectangleToScreen(globalBounds());
    // The field is aligned by shifting all of it: a box of 60 with a text of 20 leaves 40, so
    // centred text moves down by 20 and bottom text by 40. A text taller than the box moves up
    // instead.
    const double room = viewPort.height - mInput->textHeight();
    if (vAlignText() == XAlign::Center) {
        viewPort.y += room / 2;
    } else if (vAlignText() == XAlign::Bottom) {
        viewPort.y += room;
    }
    mInput->setViewPort(viewPort);
    mInput->setVisible(visible());
}

void XTextInput::onFieldChange() {
    // `setPlainText` would write the text back into the field during typing, and could turn it
    // into upper case.
    storeText(mInput->text());
    dispatchSimpleXEvent(CHANGE_EVENT, enteredText());
}

void XTextInput::onTab(XEvent& event) {
    const bool backwards = event.data.truthy();
    dispatchSimpleXEvent(TAB_EVENT, backwards);
    // A listener may have moved the focus or closed the field during the event; then there is
    // nothing left to do.
    if (!isInputMode()) {
        return;
    }
    std::vector<XTextInput*> inputs;
    collectInputs(context(), inputs);
    // Not found if this input or a parent is hidden or disabled; the focus then stays.
    if (const auto self = std::ranges::find(inputs, this); self != inputs.end()) {
        // Going back adds the count less one, which keeps the unsigned index from falling below
        // zero: of 4 inputs, the first leads to (0 + 3) % 4 = 3, the last. A lone input leads to
        // itself, where `showTextInput` changes nothing as it is already open.
        const auto step = backwards ? inputs.size() - 1 : 1;
        inputs[(static_cast<std::size_t>(self - inputs.begin()) + step) % inputs.size()]->showTextInput();
    }
}

void XTextInput::onTouchObject() {
    // A touch on the input itself must not end the editing.
    if (XUIManager::instance().mouseOverObject() != this) {
        closeField();
    }
}

void XTextInput::onResize() {
    if (isInputMode()) {
        mInput->setFontSize(toInt((textSize() + FONT_GROWTH_ON_RESIZE) * XUIManager::instance().scale()));
        placeField();
    }
}

} // namespace quellan
