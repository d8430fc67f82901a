/*
 * Builds message boxes with one OK button or a choice of two, and reports the button as a result
 * code. The static functions create the boxes; `setUp` then ties the button names to results,
 * `onLoadComplete` adds the buttons needed, and `answer` reports and closes. `createMtxPopUp` may
 * answer at once without any box, depending on the amount and on a profile setting that the box's
 * own check box changes.
 */
#include "screens/PopUp.h"

#include <fmt/core.h>

#include <string>
#include <string_view>
#include <utility>

#include "game/manager/StateManager.h"
#include "game/profile/ProfileManager.h"
#include "screens/Root.h"
#include "screens/mtx/IngameShop.h"
#include "support/Text.h"
#include "system/UI/XCheckButton.h"
#include "system/dwh/TrackingManager.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

constexpr std::string_view PREMIUM_ICON = "ui_deco_message_tri";

bool confirmationIsOff() {
    return ProfileManager::instance().getSetting(ProfileSettings::NO_MTX_POPUP).truthy();
}

void trackSpending(MTX kind, int amount) {
    // Free uses are kept apart: amount 0 is sent as "MTX Free", amount 20 as "MTX" with the value
    // 20.
    TrackingManager::instance().trackEvent(amount == 0 ? "MTX Free" : "MTX", toLowerCase(enumName(kind)), "", amount);
}

} // namespace

PopUp::ResultCallback PopUp::whenConfirmed(const Callback<>& action) {
    // Drops every result but OK, so closing the box does nothing.
    return ResultCallback::unowned([action](int result) {
        if (result == RESULT_OK) {
            action();
        }
    });
}

Ref<PopUp> PopUp::createOkPopUp(std::string_view title, std::string_view message, ResultCallback onResult,
                                std::string_view icon) {
    return make<PopUp>(title, message, std::move(onResult), icon);
}

Ref<PopUp> PopUp::createABPopUp(std::string_view title, std::string_view message, std::string_view labelA,
                                std::string_view labelB, ResultCallback onResult, std::string_view icon) {
    Ref<PopUp> popUp = make<PopUp>(title, message, std::move(onResult), icon);
    // Having labels is what makes `onLoadComplete` build two buttons instead of OK, so they must
    // be set before the layout has loaded.
    popUp->mLabelsAB.emplace(labelA, labelB);
    return popUp;
}

Ref<PopUp> PopUp::createPlusAccountPopUp() {
    const auto openShop = Callback<>::unowned([] { Root::addScreen(make<IngameShop>()); });
    return createOkPopUp("SID_NO_PLUS_ACCOUNT_TITLE", "SID_NO_PLUS_ACCOUNT_MESSAGE", whenConfirmed(openShop),
                         "icon_veteran_pack_small");
}

Ref<PopUp> PopUp::createMtxPopUp(MTX kind, int amount, const ResultCallback& onResult) {
    // An amount equal to the balance passes: 50 of 50 can be spent, 51 cannot. This box and the
    // next get no callback, so the caller hears nothing when a purchase is refused.
    if (amount > ProfileManager::instance().mtx()) {
        return createOkPopUp("SID_POPUP_BUY_MTX_TITLE", "SID_POPUP_BUY_MTX_MESSAGE", {}, PREMIUM_ICON);
    }
    // Free uses stay possible after the end.
    if (amount != 0 && StateManager::instance().ended()) {
        return createOkPopUp("SID_POPUP_MTX_ENDED_TITLE", "SID_POPUP_MTX_ENDED_MESSAGE", {}, PREMIUM_ICON);
    }
    const auto trackAndAnswer = ResultCallback::unowned([kind, amount, onResult](int result) {
        trackSpending(kind, amount);
        onResult(result);
    });
    if (amount == 0 || confirmationIsOff()) {
        // The answer arrives before this function returns. Null then means that there is nothing
        // to show, so callers must check for it before adding the box.
        trackAndAnswer(RESULT_OK);
        return nullptr;
    }

    // A kind without a name falls back to the keys "SID_MTX_PURCHASE_TITLE" and
    // "SID_MTX_PURCHASE_MESSAGE". The message is translated here because it needs the amount
    // filled in.
    const std::string key = fmt::format("SID_MTX_{}", enumName(kind).empty() ? "PURCHASE" : enumName(kind));
    Ref<PopUp> popUp =
        createOkPopUp(key + "_TITLE", Loca::translate(key + "_MESSAGE", {amount}), trackAndAnswer, PREMIUM_ICON);
    popUp->mOffersOptOut = true;
    return popUp;
}

PopUp::PopUp(std::string_view title, std::string_view message, ResultCallback onResult, std::string_view icon)
    : Dialog(title, message, icon), mOnResult(std::move(onResult)) {}

void PopUp::setUp() {
    Dialog::setUp();
    load("Popup.xml");
    onClick("uiBtOk", [this] { answer(RESULT_OK); });
    onClick("uiBtA", [this] { answer(RESULT_A); });
    onClick("uiBtB", [this] { answer(RESULT_B); });
    onClick("uiBtClose", [this] { answer(RESULT_CLOSE); });
}

void PopUp::onLoadComplete() {
    Dialog::onLoadComplete();
    // These buttons are made from templates, and their names must match those that `setUp` has
    // given click handlers.
    if (mLabelsAB) {
        addButton("uiBtA", "tPopupButtonA", mLabelsAB->first);
        addButton("uiBtB", "tPopupButton", mLabelsAB->second);
    } else {
        addButton("uiBtOk", "tPopupButton", "SID_OK");
    }
    if (mOffersOptOut) {
        setVisible("uiCheckBox", true);
        setCheck("uiChk", confirmationIsOff());
    }
}

void PopUp::addButton(std::string_view name, std::string_view look, std::string_view label) {
    const Ref<XButton> button = make<XButton>(this, templateLayout(look));
    button->setName(name);
    button->setText(label);
    findSafe("uiContainer").addChild(button);
}

void PopUp::onCheckChange(XCheckButton& check) {
    if (check.name() == "uiChk") {
        // Stored as soon as the box is ticked, whichever button then closes the pop-up.
        ProfileManager::instance().setSetting(ProfileSettings::NO_MTX_POPUP, check.value());
        ProfileManager::instance().saveSettings();
    }
}

void PopUp::answer(int result) {
    // Emptying `mOnResult` before the call keeps a nested answer from reporting the result twice.
    std::exchange(mOnResult, nullptr)(result);
    close();
}

} // namespace quellan
