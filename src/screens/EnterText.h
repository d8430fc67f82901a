#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "screens/Dialog.h"

namespace quellan {

/// The modal entry of one line of text. It answers once: with the text, which may be empty, or with nothing when it is
/// closed.
class EnterText : public Dialog {
public:
    using ResultCallback = Callback<const std::optional<std::string>&>;

    /// `onInit` runs when the layout has loaded.
    EnterText(std::string_view title, std::string_view message, std::string_view initialText,
              ResultCallback onResult = {}, std::string_view icon = {}, Callback<EnterText&> onInit = {});

    std::string_view className() const override { return "screens::EnterText"; }

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void confirm();
    void answer(const std::optional<std::string>& text);

    std::string mInitialText;
    ResultCallback mOnResult;
    Callback<EnterText&> mOnInit;
    Weak<XTextInput> mInput;
};

} // namespace quellan
