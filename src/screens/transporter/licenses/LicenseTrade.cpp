/*
 * Lets the player choose a good and a signed amount, then sends them as one order: above zero
 * buys, below zero sells. `stepGood` leads into `stepAmount`, which applies the limits and
 * redraws. An update for the shown good sets the amount back to 0, and a successful answer closes
 * the dialog.
 */
#include "screens/transporter/licenses/LicenseTrade.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "game/Notices.h"
#include "game/manager/ContainerManager.h"
#include "game/manager/StateManager.h"
#include "game/profile/ProfileManager.h"
#include "game/utils/GoodUtils.h"
#include "system/UI/XButton.h"
#include "system/config/ConfigManager.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"

namespace quellan {

void LicenseTrade::setUp() {
    VeskScreen::setUp();
    // A factor of 0.8 is handed over as 80; a missing setting counts as 0.
    mHelpParams = {Loca::percentage(100 * ConfigManager::settings()["transporter"]["sellPriceFactor"].toNumber(0))};
    load("LicenseTrade.xml");
    onClick("uiBtPrevious", [this] { stepGood(-1); });
    onClick("uiBtNext", [this] { stepGood(1); });
    onClick("uiBtMinus", [this] { stepAmount(-1); });
    onClick("uiBtPlus", [this] { stepAmount(1); });
    onClick("uiBtOk", &LicenseTrade::trade);
}

void LicenseTrade::onLoadComplete() {
    VeskScreen::onLoadComplete();
    // A step of 0 keeps the good, but applies the limits and draws the dialog for the first time.
    stepGood(0);
    // What may just have been traded, even from an earlier dialog, is not offered once more.
    registerXEventListener(ContainerManager::instance(), ContainerManager::UPDATE_EVENT, [this](XEvent& event) {
        if (event.data.toInt() == enumValue(mGood)) {
            mAmount = 0;
            updateDisplay();
        }
    });
}

// Wraps around the ids from 1 to the last good of the current phase: with 5 goods, 1 - 1 = 0 leads
// to 5 and 5 + 1 = 6 leads to 1.
void LicenseTrade::stepGood(int step) {
    const int last = GoodUtils::countGoodsUpTo(StateManager::instance().phase());
    const int id = enumValue(mGood) + step;
    mGood = GoodType{id < 1 ? last : id > last ? 1 : id};
    // The amount is carried over and fitted to the new good: a sale of 5 becomes a sale of 2 if
    // only 2 are free.
    stepAmount(0);
}

void LicenseTrade::stepAmount(int step) {
    const double price = ContainerManager::getContainerPrice(mGood);
    // A negative balance counts as 0. Otherwise even an amount of 0 would exceed it, and the
    // division below would turn it into a sale.
    const double money = std::fmax(0, ProfileManager::instance().money());
    const int sellable = std::max(0, ContainerManager::instance().getFreeContainer(mGood));
    mAmount = std::max(mAmount + step, -sellable);
    // With 1000 in money and a price of 300, a step to 4 would cost 1200 and falls back to 3. A
    // price of 0 does not get as far as the division, since 0 is not above the money.
    if (mAmount * price > money) {
        mAmount = floorToInt(money / price);
    }
    updateDisplay();
}

void LicenseTrade::updateDisplay() {
    const bool selling = mAmount < 0;
    // An amount of 0 shows the buying price.
    const double unitPrice =
        selling ? ContainerManager::getContainerSellPrice(mGood) : ContainerManager::getContainerPrice(mGood);
    setText("uiContainerName", GoodUtils::getName(mGood));
    setImage("uiImgGood", GoodUtils::getIcon(mGood));
    setText("uiTxtPrice",
            Loca::translate(selling ? "SID_SELL_PRICE" : "SID_BUY_PRICE") + " " + Loca::currency(unitPrice));
    setText("uiTxtContainerAmount", Loca::number(mAmount));
    findSafe("uiTxtContainerAmount").applyTemplate(selling ? "tFontRed" : "tFontWhite");
    if (mAmount == 0) {
        const int free = ContainerManager::instance().getFreeContainer(mGood);
        setText("uiTxtInfo", Loca::translate("SID_CONTAINER_TRADE_INFO", {free}));
        setLabel("uiBtOk", "SID_OK");
    } else {
        setText("uiTxtInfo", Loca::translate(selling ? "SID_CONTAINER_SELL_INFO" : "SID_CONTAINER_BUY_INFO",
                                             {std::abs(mAmount) * unitPrice}));
        setLabel("uiBtOk", selling ? "SID_SELL" : "SID_BUY");
    }
}

void LicenseTrade::trade(XButton& button) {
    if (mAmount == 0) {
        Notices::toast("SID_SELECT_CONTAINER_AMOUNT");
        return;
    }
    // The order carries the count without its sign, which just picks the call below. After a
    // failure the dialog stays open.
    const std::vector<ContainerOrder> order{{mGood, std::abs(mAmount)}};
    const auto onAnswer = [this](NetRequest& request) {
        if (request.succeeded()) {
            close();
        }
    };
    const RequestCallback answered = Notices::failureToast({this, onAnswer});
    ContainerManager& licences = ContainerManager::instance();
    mAmount > 0 ? licences.buyContainer(order, answered, &button) : licences.sellContainer(order, answered, &button);
}

} // namespace quellan
