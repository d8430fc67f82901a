/*
 * Asks for a line of text. OK and the Enter key go through `confirm`, the close button gives
 * nothing, and both ways end in `answer`.
 */
#include "screens/EnterText.h"

#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "system/UI/XTextInput.h"

namespace quellan {

EnterText::EnterText(std::string_view title, std::string_view message, std::string_view initialText,
                     ResultCallback onResult, std::string_view icon, Callback<EnterText&> onInit)
    : Dialog(title, message, icon),
      mInitialText(initialText),
      mOnResult(std::move(onResult)),
      mOnInit(std::move(onInit)) {}

void EnterText::setUp() {
    Dialog::setUp();
    load("EnterText.xml");
    onClick("uiBtOk", &EnterText::confirm);
    onClick("uiBtClose", [this] { answer(std::nullopt); });
}

void EnterText::onLoadComplete() {
    mInput = findInput("uiText");
    mInput->setPlainText(mInitialText);
    registerXEventListener(mInput, XTextInput::ENTER_EVENT, &EnterText::confirm);
    Dialog::onLoadComplete();
    mInput->showTextInput();
    // Comes last, so `onInit` finds the input already filled and can still change it.
    mOnInit(*this);
}

void EnterText::confirm() {
    answer(mInput->enteredText());
}

void EnterText::answer(const std::optional<std::string>& text) {
    // The callback is taken out before it runs, so an answer given from inside it cannot report a
    // second time.
    std::exchange(mOnResult, nullptr)(text);
    close();
}

} // namespace quellan
