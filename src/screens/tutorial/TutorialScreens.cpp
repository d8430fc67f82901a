/*
 * Answers the tutorial manager's requests from the screens' side. Finished tutorials wait in a
 * queue whose front belongs to the open dialog; its disposal removes the entry and opens the next
 * one.
 */
#include "screens/tutorial/TutorialScreens.h"

#include <span>

#include "game/world/World.h"
#include "screens/Root.h"
#include "screens/tutorial/TED.h"
#include "screens/tutorial/TutorialFinished.h"
#include "screens/tutorial/TutorialScreen.h"
#include "screens/tutorial/hints/HintList.h"

namespace quellan {

std::span<const Ref<BaseHint>> TutorialScreens::hints() {
    return HintList::instance().list();
}

bool TutorialScreens::isWelcomeOpen() {
    // Without a guide the welcome counts as closed.
    const TED* guide = TED::existing();
    return guide && guide->hasDisabledTag(TED::TAG_WELCOME);
}

void TutorialScreens::showFinished(Tutorial id, bool completed) {
    if (TutorialScreen* hint = XScreen::openScreen<TutorialScreen>()) {
        hint->close(); // It lies in the same place, and may ask for what has just been done.
    }
    // The reward is fetched now, not when the dialog opens: the tutorial may count as solved by
    // then, and openReward() would return nothing.
    mFinished.push_back({id, completed, TutorialScreen::openReward(id)});
    // With more than one entry a dialog is already open, and onFinishedGone() will get to this
    // one.
    if (mFinished.size() == 1) {
        showNextFinished();
    }
}

void TutorialScreens::showNextFinished() {
    // The guide stays away until the queue is empty.
    TED::disableTed(TED::TAG_FINISHED, !mFinished.empty());
    if (!mFinished.empty()) {
        const auto& [id, completed, reward] = mFinished.front();
        const auto dialog = make<TutorialFinished>(id, completed, reward);
        registerXEventListener(dialog, XScreen::SCREEN_DISPOSED, &TutorialScreens::onFinishedGone);
        Root::addScreen(dialog);
    }
}

void TutorialScreens::onFinishedGone(XEvent& event) {
    if (event.targetAs<XScreen>()->isClosed()) {
        mFinished.pop_front();
    } else {
        mFinished.clear(); // The player has left the game.
    }
    showNextFinished();
}

void TutorialScreens::blockZoomOut(bool blocked) {
    if (World* world = World::existing()) {
        world->blockZoomOut(blocked);
    }
}

} // namespace quellan
