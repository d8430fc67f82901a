/*
 * Runs the congratulation dialog. Both buttons lead through finish(), which ends the tutorial
 * before it closes the dialog. close() first clears away the screens that the tutorial opened, and
 * onDispose() then has the tutorial manager check again.
 */
#include "screens/tutorial/TutorialFinished.h"

#include <fmt/core.h>

#include <utility>

#include "game/tutorial/TutorialManager.h"
#include "screens/CloseableScreens.h"
#include "screens/Help.h"
#include "screens/colony/ColonySelector.h"
#include "screens/mtx/IngameShop.h"
#include "screens/mtx/LostAndFound.h"
#include "screens/stats/Ranking.h"
#include "screens/transporter/route/Schedule.h"
#include "screens/tutorial/TutorialScreen.h"

namespace quellan {

void TutorialFinished::setUp() {
    VeskScreen::setUp();
    load("TutorialFinished.xml");
    onClick("uiBtFinish", &TutorialFinished::finish);
    onClick("uiBtClose", &TutorialFinished::finish);
}

void TutorialFinished::onLoadComplete() {
    VeskScreen::onLoadComplete();
    setText("uiTxtTutorialFinished", fmt::format("SID_TUT_{}_FINISHED", enumName(mTutorialId)));
    TutorialScreen::setReward(*this, mReward);
}

void TutorialFinished::finish() {
    TutorialManager::instance().endIfDone();
    close();
}

void TutorialFinished::close() {
    // The flag is cleared before the first screen closes, so a second close() leaves the other
    // screens alone. The newest screen goes first.
    if (std::exchange(mCompletedTutorial, false)) {
        CloseableScreens::instance().oldestFirst.forEachReversed([this](VeskScreen& screen) {
            if (!staysOpen(screen)) {
                screen.close();
            }
        });
    }
    VeskScreen::close();
}

// The shop stays only for the starter package's tutorial; after another one it closes with the
// rest.
bool TutorialFinished::staysOpen(VeskScreen& screen) const {
    return as<TutorialScreen>(&screen) || as<Help>(&screen) || as<Ranking>(&screen) || as<ColonySelector>(&screen) ||
           as<LostAndFound>(&screen) || as<Schedule>(&screen) ||
           (mTutorialId == Tutorial::STARTER_PACKAGE && as<IngameShop>(&screen));
}

void TutorialFinished::onDispose() {
    VeskScreen::onDispose();
    // There may be no manager left by now, so this asks for an existing one.
    if (TutorialManager* manager = TutorialManager::existing()) {
        manager->check();
    }
}

} // namespace quellan
