#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "enums/MTX.h"
#include "screens/Dialog.h"

namespace quellan {

/// The modal message box. It answers once, and not at all when it is disposed with its parent. The factories do not
/// show it:
///
///     Root::addScreen(PopUp::createOkPopUp("SID_TITLE", "SID_MESSAGE", {this, &Screen::onAnswer}));
class PopUp : public Dialog {
public:
    static constexpr int RESULT_CLOSE = -1;
    static constexpr int RESULT_OK = 0;
    static constexpr int RESULT_A = 0;
    static constexpr int RESULT_B = 1;

    using ResultCallback = Callback<int>;

    /// For a caller that acts on OK (or A) only.
    static ResultCallback whenConfirmed(const Callback<>& action);

    static Ref<PopUp> createOkPopUp(std::string_view title, std::string_view message, ResultCallback onResult = {},
                                    std::string_view icon = {});
    static Ref<PopUp> createABPopUp(std::string_view title, std::string_view message, std::string_view labelA,
                                    std::string_view labelB, ResultCallback onResult = {}, std::string_view icon = {});
    /// Says that a feature needs the plus account; OK opens the shop.
    static Ref<PopUp> createPlusAccountPopUp();
    /// Asks before premium currency is spent; `RESULT_OK` lets the spending go ahead. Where there is nothing to ask,
    /// it answers at once and returns null. A short balance or an ended round gives a box that never answers.
    static Ref<PopUp> createMtxPopUp(MTX kind, int amount, const ResultCallback& onResult = {});

    /// For the factories.
    PopUp(std::string_view title, std::string_view message, ResultCallback onResult, std::string_view icon);

    std::string_view className() const override { return "screens::PopUp"; }
    void onCheckChange(XCheckButton& check) override;

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void addButton(std::string_view name, std::string_view look, std::string_view label);
    void answer(int result);

    ResultCallback mOnResult;
    std::optional<std::pair<std::string, std::string>> mLabelsAB; ///< without them the box has an OK button
    bool mOffersOptOut = false;
};

} // namespace quellan
