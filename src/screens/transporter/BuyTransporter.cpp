/*
 * Shows the transporter types of one era as cards and lets the player change the era by tabs.
 * After loading, the tabs are labelled and unlocked up to the player's era, and selectPhase()
 * fills the list for the first time. Each later tab click rebuilds the list through the same
 * method. With a transporter to replace, the regular cards receive it, and the end of the
 * replacement either closes the screen or turns it into a plain shop.
 */
#include "screens/transporter/BuyTransporter.h"

#include <algorithm>
#include <string>
#include <vector>

#include "game/data/TransporterReplacement.h"
#include "game/data/TransporterTypes.h"
#include "game/manager/StateManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/entities/Transporter.h"
#include "screens/transporter/BuyTransporterContainer.h"
#include "support/GameRules.h"
#include "support/Numbered.h"
#include "system/UI/XList.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

// Both ends are included; the bonus type of the era is not among them and is added by
// selectPhase().
std::vector<int> regularTypesOf(int era) {
    std::vector<int> types;
    for (int type = firstTypeOfEra(era); type <= lastTypeOfEra(era); ++type) {
        types.push_back(type);
    }
    return types;
}

} // namespace

BuyTransporter::BuyTransporter(int colonyId, Transporter* toReplace) : mColonyId(colonyId), mToReplace(toReplace) {}

void BuyTransporter::setUp() {
    VeskScreen::setUp();
    block();
    trackPageView();
    load("BuyTransporter.xml");
}

void BuyTransporter::onLoadComplete() {
    VeskScreen::onLoadComplete();
    setText("uiTxtMenu", mToReplace ? "SID_REPLACE_TRANSPORTER" : "SID_BUY_TRANSPORTER");
    if (mToReplace) {
        registerXEventListener(TransporterReplacement::instance(), TransporterReplacement::FINISHED_EVENT,
                               &BuyTransporter::onReplacementFinished);
    }
    for (int era = 0; era < ERA_COUNT; ++era) {
        const std::string tab = numbered("uiBtPhase", era);
        setLabel(tab, Loca::translate("SID_PHASE_X", {era + 1}));
        // `era` is captured by value, as the loop variable is gone when the tab is clicked.
        onClick(tab, [this, era] { selectPhase(era); });
    }
    unlockPhases();
    registerXEventListener(StateManager::instance(), StateManager::NEW_ERA, &BuyTransporter::unlockPhases);
    const int currentEra = StateManager::instance().phase();
    // During a tutorial the screen opens on the best researched era instead of the current one.
    // selectPhase() does not look at whether a tab is enabled.
    selectPhase(std::clamp(TutorialManager::instance().current() ? bestInitialPhase() : currentEra, 0, LAST_ERA));
}

void BuyTransporter::unlockPhases() {
    for (int era = 0; era < ERA_COUNT; ++era) {
        setEnabled(numbered("uiBtPhase", era), era <= StateManager::instance().phase());
    }
}

void BuyTransporter::onReplacementFinished(XEvent& event) {
    // The weak pointer is the test: while the transporter still exists, its own replacement has
    // not gone through.
    if (mToReplace) {
        return; // It was another one's.
    }
    if (event.data.truthy()) {
        close();
    } else {
        setText("uiTxtMenu", "SID_BUY_TRANSPORTER");
        // Rebuilds the same era, because the old cards were made for replacing. As mToReplace is
        // empty by now, the new ones sell.
        selectPhase(mEra);
    }
}

int BuyTransporter::bestInitialPhase() {
    int era = std::clamp(StateManager::instance().phase() + 1, 0, LAST_ERA);
    // Walks down from the era after the current one. In era 2 it tries 3, 2 and 1, and settles for
    // 0 without a check.
    while (era > 0 && std::ranges::none_of(regularTypesOf(era), BuyTransporterContainer::isResearched)) {
        --era;
    }
    return era;
}

void BuyTransporter::selectPhase(int era) {
    mEra = era;
    for (int tab = 0; tab < ERA_COUNT; ++tab) {
        findSafe(numbered("uiBtPhase", tab)).setState(tab == era ? "selected" : "unselected");
    }
    XList* cards = findList("uiBuyTransporterList");
    cards->clearList(true);
    const auto addCard = [&](int type, Transporter* toReplace) {
        // Ids without a known type are passed over, so an era may show fewer cards than its range
        // has numbers.
        if (TransporterTypes::isKnownType(type)) {
            cards->addContainer(make<BuyTransporterContainer>(this, mColonyId, type, toReplace));
        }
    };
    for (const int type : regularTypesOf(era)) {
        addCard(type, mToReplace);
    }
    // One bonus type per era, at the same offset as the era. It never takes part in a replacement,
    // hence the null.
    addCard(FIRST_BONUS_TYPE + era, nullptr);
}

} // namespace quellan
