/*
 * Lets players pay together for the next level of a factory. The slider counts steps of mStep, and
 * setAmount() turns them into the sum that pay() sends. The list of investors comes from
 * askForInvestors() or from the answer to a payment, and both go through showInvestors(). The
 * needed number of players comes from the factory's own data, which may arrive later. The screen
 * closes when a payment completes the build or when an update shows a higher level.
 */
#include "screens/factory/FactoryBuild.h"

#include <cmath>
#include <iterator>
#include <string>

#include "game/Notices.h"
#include "game/Payment.h"
#include "game/manager/StateManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/entities/Factory.h"
#include "screens/factory/PlayerBuildContainer.h"
#include "screens/location/EconomyDisplay.h"
#include "system/UI/XButton.h"
#include "system/UI/XList.h"
#include "system/UI/XSlider.h"
#include "system/config/ConfigManager.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/load/LoadingManager.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr double MODEL_SCALE = 0.105;

} // namespace

void FactoryBuild::setUp() {
    FactoryMarker::setUp();
    const Value& factors = ConfigManager::settings()["factory"]["investAmountPerEra"];
    // At least 1, as readTerms() divides by it.
    mStep = std::fmax(1, Utils::polynom(StateManager::instance().phase(), factors));
    load("FactoryBuild.xml");
    onClick("uiBtPay", &FactoryBuild::pay);
}

void FactoryBuild::onReady() {
    const std::string path = "mesh/f" + Utils::ndigits(factory().type(), 2) + ".3do";
    showModel(make<Mesh3D>(LoadingManager::instance().getMeshData(path), MODEL_SCALE));
    readTerms();
    // Keeps the level from the time of opening, against which later updates are compared.
    registerXEventListener(factory(), WorldEntity::DATA_UPDATE, [this, level = factory().level()] {
        if (factory().level() > level && !isClosed()) { // By another's payment, or one whose answer was lost.
            Notices::toast("SID_SI_FACTORY_BUILD");
            close();
        } else if (mNeededPlayers == Factory::UNKNOWN) {
            // The terms were unknown so far; once they are known, later updates leave the slider
            // and the chosen amount alone.
            readTerms();
        }
    });
    askForInvestors();
}

void FactoryBuild::askForInvestors() {
    askForInvestments(*findButton("uiBtPay"), &FactoryBuild::showInvestors);
}

void FactoryBuild::readTerms() {
    mNeededPlayers = factory().buildCount();
    // Rounded up, so the least choice covers the minimum: with steps of 1000 and a minimum of 2500
    // the slider starts at 3.
    const double leastSteps = std::fmax(0, std::ceil(factory().minimumBuildInvest() / mStep));
    const double minimum = std::fmax(1, leastSteps);
    // Rounded down to what the player can afford: 7800 allows 7 steps of 1000. With too little
    // money the range shrinks to the minimum alone, never below it.
    const double maximum = std::fmax(minimum, std::floor(ProfileManager::instance().money() / mStep));
    findSlider("uiSliderMoney")->setup(minimum, minimum, maximum, false);
    setAmount(leastSteps);
    setVisible("uiTxtDesc", mNeededPlayers != Factory::UNKNOWN);
    setText("uiTxtDesc", Loca::translate("SID_DESC_BUILD_FACTORY", {mNeededPlayers}));
    showProgressOfBuild();
}

void FactoryBuild::onSliderChange(XSlider& slider) {
    setAmount(roundHalfUp(slider.getValue()));
}

void FactoryBuild::setAmount(double steps) {
    mAmount = steps * mStep;
    setText("uiTxtDonate", Loca::currency(mAmount));
}

void FactoryBuild::showInvestors(NetRequest& request) {
    const Value& investors = request.data()["investors"];
    XList* list = findList("uiList");
    list->recycleContainer();
    // Stays 0 if the player is not among the investors.
    double ownAmount = 0;
    for (const Value& investor : investors.items()) {
        list->addContainer(PlayerBuildContainer::create(this, investor));
        if (investor["playerId"].toInt() == ProfileManager::instance().id()) {
            ownAmount = investor["amount"].toNumber(0);
        }
    }
    list->sort();
    mInvestors = list->length();
    setVisible("uiTxtEmpty", mInvestors == 0);
    setText("uiTxtOwnDonation", Loca::translate("SID_CURRENT_INVESTMENT", {ownAmount}));
    showProgressOfBuild();
    // Enough have paid, but the factory here has not risen yet. Fresh data lets the listener from
    // onReady() notice the new level and close the screen.
    if (mNeededPlayers > 0 && mInvestors >= mNeededPlayers) {
        factory().updateData();
    }
}

void FactoryBuild::showProgressOfBuild() {
    const bool known = mNeededPlayers > 0;
    // The test for a known count also prevents a division by 0. Without the cast, 3 of 4 investors
    // would give 0 instead of 0.75.
    showProgress(findSafe("uiDonationProgress"),
                 known ? Utils::fSat(static_cast<double>(mInvestors) / mNeededPlayers) : 0);
    setText("uiTxtDonations", known ? Loca::translate("SID_BUILD_INVESTORS", {mInvestors, mNeededPlayers}) : "SID_NA");
}

void FactoryBuild::pay(XButton& button) {
    if (!checkAccessible()) {
        return;
    }
    // Both are held weakly, since the screen or the factory may be gone when the answer comes; the
    // toast appears regardless.
    const auto onPaid = [screen = Weak<FactoryBuild>(this), site = Weak<Factory>(&factory())](NetRequest& request) {
        const int needed = site ? site->buildCount() : Factory::UNKNOWN;
        // Judged by the answer itself: with 5 needed, a list of 5 investors means built.
        const bool built = needed != Factory::UNKNOWN && std::ssize(request.data()["investors"].items()) >= needed;
        Notices::toast(built ? "SID_SI_FACTORY_BUILD" : "SID_SI_BUILD_INVESTED");
        if (screen) {
            built ? screen->close() : screen->showInvestors(request);
        }
        if (site) {
            // Comes after close(), so the listener, which tests isClosed(), does not announce the
            // same build twice.
            site->updateData();
        }
    };
    sendPayment("location/build", {{"locationId", factory().id()}, {"amount", std::trunc(mAmount)}}, &button, onPaid,
                Notices::failureToast({this, &FactoryBuild::askForInvestors})); // It may have been paid.
}

} // namespace quellan
