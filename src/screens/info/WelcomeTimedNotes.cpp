/*
 * Keeps the notes that show a time current. The shared setUp builds the plain row, listens to the
 * clock's tick and shows the time at once, so the first tick need not be awaited. Each kind of
 * note has its own showTime, which reads the seconds afresh from the game's state and keeps no
 * count.
 */
#include "screens/info/WelcomeTimedNotes.h"

#include "game/habitat/HabitatBuilding.h"
#include "game/habitat/HabitatManager.h"
#include "game/habitat/HabitatView.h"
#include "game/manager/StateManager.h"
#include "game/profile/ProfileManager.h"
#include "system/clock/ClockManager.h"
#include "system/locale/Loca.h"

namespace quellan {

void WelcomeTimedNote::setUp() {
    WelcomeNoteContainer::setUp();
    registerXEventListener(ClockManager::instance(), ClockManager::TICK_EVENT, &WelcomeTimedNote::showTime);
    showTime();
}

void WelcomeNoteBuildingReadyContainer::showTime() {
    // Here 0 means that no building under way has been found yet. Remaining times of 0, 90 and 40
    // give 40.
    int soonest = 0;
    for (const HabitatBuilding* building : HabitatManager::instance().ownView().getBuildings()) {
        if (const int seconds = building->remainingContructionTime();
            seconds > 0 && (soonest == 0 || seconds < soonest)) {
            soonest = seconds;
        }
    }
    setPlainText("uiTxtNote", Loca::translate(hint().text(), {Loca::time(soonest)}));
    // With nothing left to wait for, the row removes itself, but only once it stands in a list.
    if (soonest == 0 && parentList()) {
        dispose();
    }
}

// When the time has run out, the note changes to its expired text and loses the exclamation mark.
void WelcomeSettlerAccountWarningContainer::showTime() {
    const int seconds = ProfileManager::instance().plusAccoutDuration();
    setText("uiTxtNote",
            seconds > 0 ? Loca::translate(hint().text(), {Loca::time(seconds)}) : "SID_HINT_NO_SETTLER_ACCOUNT");
    setVisible("uiImgExclamationmark", seconds > 0);
}

void WelcomeColonyTickContainer::showTime() {
    setText("uiTxtTimer", Loca::time(StateManager::instance().nextScoreTick()));
}

} // namespace quellan
