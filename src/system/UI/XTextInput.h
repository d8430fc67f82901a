#pragma once

#include <string>
#include <string_view>

#include "system/UI/XText.h"

namespace quellan {

class InputWrapper;

/// The element of the tag "input". While idle it is a text, or a dimmed placeholder; tapped, it lays the platform's
/// text field over itself. What is typed is kept verbatim. One input is open at a time.
class XTextInput : public XText {
public:
    /// After every edit; the data is the new text.
    static constexpr EventType CHANGE_EVENT = "changeEvent";
    static constexpr EventType ENTER_EVENT = "enterEvent";
    /// The data tells whether Shift was held. Unless a listener moves on itself, the focus then goes to the next or the
    /// previous input of the screen.
    static constexpr EventType TAB_EVENT = "tabEvent";

    explicit XTextInput(XLibrary* context = nullptr, LayoutRef tag = {});
    ~XTextInput() override;

    /// What is shown: the placeholder while the input is empty.
    const std::string& text() const override;
    /// What the player entered, never the placeholder.
    const std::string& enteredText() const { return XText::text(); }
    void setPlainText(std::string_view text) override;
    bool isInitialText() const { return enteredText().empty(); }
    bool showAsPassword() const override { return !isInitialText() && XText::showAsPassword(); }

    bool multiline() const { return mMultiline; }
    void setMultiline(bool multiline) { mMultiline = multiline; }
    /// The placeholder's text key.
    const std::string& initialText() const { return mInitialText; }
    void setInitialText(std::string_view textOrKey);
    /// The kind of soft keyboard, such as "email".
    const std::string& inputType() const { return mInputType; }
    void setInputType(std::string_view type) { mInputType = type; }

    bool isInputMode() const;
    void showTextInput(bool show = true);
    /// Of whichever input is open. Its field lies over the whole interface, and takes the keys.
    static void closeOpenField();

    void applyValue(Attrib key, const Value& value) override;
    Value getAttribValue(Attrib key) const override;
    void update() override;
    void draw() override;
    void onTouchAction(const XUITouchAction& action, bool notifyParent = true) override;
    void onAction() override { showTextInput(); }

protected:
    double glyphAlpha() const override;

private:
    void openField();
    void closeField();
    void placeField();
    void onFieldChange();
    void onTab(XEvent& event);
    void onTouchObject();
    void onResize();

    bool mMultiline = false;
    std::string mInitialText;
    std::string mPlaceholder; ///< the initial text, translated
    std::string mInputType;
    Ref<InputWrapper> mInput;
};

} // namespace quellan
