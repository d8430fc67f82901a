/*
 * Fills the card of one transporter type and carries out what its button offers. Set-up notes once
 * whether the type is researched, then shows the fixed data, the research progress and the offer.
 * The offer is shown again whenever the player's transporters change or a replacement finishes,
 * and it sets the price that replace() later checks. The button leads to the research screen, a
 * purchase or a replacement, depending on the two flags mResearched and mReplaces.
 */
#include "screens/transporter/BuyTransporterContainer.h"

#include "game/Notices.h"
#include "game/data/TransporterReplacement.h"
#include "game/data/TransporterView.h"
#include "game/manager/StateManager.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/ProfileManager.h"
#include "game/research/ResearchManager.h"
#include "game/research/ResearchView.h"
#include "game/tutorial/TutorialManager.h"
#include "game/utils/GoodUtils.h"
#include "game/world/entities/Transporter.h"
#include "screens/GameModes.h"
#include "screens/Root.h"
#include "screens/location/EconomyDisplay.h"
#include "screens/mtx/LostAndFound.h"
#include "support/Numbered.h"
#include "system/UI/XButton.h"
#include "system/locale/Loca.h"

namespace quellan {

BuyTransporterContainer::BuyTransporterContainer(XLibrary* screen, int colonyId, int type, Transporter* toReplace)
    : XContainer(screen, templateLayout(TransporterTypes::isBonus(type) ? "tBonusContainer" : "tContainer")),
      mColonyId(colonyId),
      mType(type),
      mReplaces(toReplace != nullptr),
      mToReplace(toReplace) {}

bool BuyTransporterContainer::isResearched(int type) {
    // Without a research view of the player, nothing counts as researched.
    const ResearchView* research = ResearchManager::instance().ownView();
    return research && research->isTransporterResearched(type);
}

bool BuyTransporterContainer::canAfford() const {
    // Having exactly the price is enough. Only replace() asks this; the purchase path does not.
    return mPrice <= ProfileManager::instance().money();
}

void BuyTransporterContainer::setUp() {
    XContainer::setUp();
    // Has to come before showOffer(), which chooses the button's look by it. It is not read again
    // later.
    mResearched = isResearched(mType);
    const GoodGroupType group = TransporterTypes::getGroupType(mType);
    setText("uiTxtPackageName", TransporterTypes::getTypeName(mType));
    setImage("uiImgPackageIcon", TransporterTypes::getTransporterIcon(mType));
    setImage("uiImgBonusIcon", GoodUtils::getGroupIcon(group));
    setText("uiTxtType", numbered("SID_TT_TRANSPORTER_TYPE", enumValue(group)));
    showAttributes(*this, mType);
    showResearch();
    showOffer();
    for (const EventType change : {TransporterView::NEW_TRANSPORTER, TransporterView::REMOVED_TRANSPORTER}) {
        registerXEventListener(TransporterManager::instance().ownView(), change, &BuyTransporterContainer::showOffer);
    }
    registerXEventListener(TransporterReplacement::instance(), TransporterReplacement::FINISHED_EVENT,
                           &BuyTransporterContainer::showOffer);
    onClick("uiBtBuyThisTransporter", &BuyTransporterContainer::onBuyPressed);
    onClick("uiBtLostAndFound", [] { Root::addScreen(make<LostAndFound>()); });
}

void BuyTransporterContainer::showOffer() {
    TransporterTypes::isBonus(mType) ? showBonusOffer() : showRegularOffer();
}

void BuyTransporterContainer::showRegularOffer() {
    // Falls back to the full price once the transporter is gone. With costs of 1000 and a sale
    // value of 1500, the price is -500 and the player gains money.
    const double tradeIn = mToReplace ? mToReplace->sellPrice() : 0;
    mPrice = toInt(TransporterTypes::getCosts(mType) - tradeIn);
    setText("uiTxtPrice", Loca::currency(mPrice));
    XButton& button = *findButton("uiBtBuyThisTransporter");
    if (mResearched) {
        setText("uiTxtDesc",
                Loca::translate("SID_OWNED", {TransporterManager::instance().getTransporterAmount(mType)}));
        button.setText(mReplaces ? "SID_REPLACE" : "SID_BUY");
        if (mReplaces) {
            // Blocked while any replacement runs, not just one of this type. The finished event
            // calls showOffer() again, which unlocks the button.
            button.setEnabled(!TransporterReplacement::instance().running());
        }
    } else {
        setText("uiTxtDesc", "SID_ERROR_NOT_RESEARCHED");
        button.applyTemplate("tResearchLook");
        button.setText("SID_BTN_RESEARCH");
    }
}

void BuyTransporterContainer::showBonusOffer() {
    const bool owned = TransporterManager::instance().getTransporterAmount(mType) > 0;
    // A bonus type can be won up to the end of its own era: one of era 2 is still on offer to a
    // player in era 2, but no longer in era 3.
    const bool canBeWon = TransporterTypes::getTypePhase(mType) >= StateManager::instance().phase();
    // Ownership goes first, so a found transporter is reported as such even after its era.
    setText("uiTxtDesc", owned      ? "SID_ALREADY_FOUND"
                         : canBeWon ? "SID_ONLY_CAN_BE_FOUND"
                                    : "SID_NOT_AVAILABLE_THIS_PHASE");
    setVisible("uiImgButtonBlock", !owned && canBeWon);
}

void BuyTransporterContainer::showResearch() {
    const ResearchView* research = ResearchManager::instance().ownView();
    int invested = 0;
    int needed = 0;
    // Adds up the techs behind all upgrades of the type. Two techs at 30 of 100 and 100 of 100
    // read as 130 of 200. Upgrades without a known tech are left out, and with none at all the
    // display is hidden.
    for (const TransporterUpgrade& upgrade : TransporterTypes::getConfigData(mType).upgrades) {
        if (const Tech* tech = research ? research->getTech(upgrade.researchId) : nullptr) {
            invested += tech->invested();
            needed += tech->needed();
        }
    }
    setText("uiTxtResearch", Loca::translate("SID_X_OF_Y", {invested, needed}));
    setVisible("uiImgResearch", needed > 0);
}

void BuyTransporterContainer::onBuyPressed(XButton& button) {
    // Asked before mReplaces, since an unresearched type can neither be bought nor be taken as a
    // replacement.
    if (!mResearched) {
        gameModes().showResearch(TransporterTypes::getTypePhase(mType), TransporterTypes::getTypeTechId(mType));
    } else if (mReplaces) {
        replace();
    } else {
        // The tutorial step is solved in the callback for the purchase and not on the click, as
        // the click alone buys nothing yet.
        const auto onBought = [](Transporter&) { TutorialManager::instance().solve(Tutorial::FREE_TRANSPORTER_SLOT); };
        TransporterManager::instance().buy(mType, mColonyId, &button, {this, onBought});
    }
}

void BuyTransporterContainer::replace() {
    // Uses the price of the last showOffer(), the one that the player sees on the card.
    if (!canAfford()) {
        Notices::refuse("SID_SI_NOT_ENOUGH_MONEY_TO_REPLACE", TransporterTypes::getTransporterIcon(mType));
    } else if (TransporterManager::instance().isOvercrowded()) {
        TransporterManager::refuseForWantOfRoom();
    } else if (mToReplace) {
        TransporterReplacement::instance().start(*mToReplace, mType, mColonyId);
        // Shows the button's state again now that a replacement has been started.
        showOffer();
    }
}

} // namespace quellan
