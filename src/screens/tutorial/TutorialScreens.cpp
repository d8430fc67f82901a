#include "screens/tutorial/TutorialScreens.h"

#include <span>

#include "game/world/World.h"
#include "screens/Root.h"
#include "screens/tutorial/TED.h"
#include "screens/tutorial/TutorialFinished.h"
#include "screens/tutorial/hints/HintList.h"

namespace quellan {

std::span<const Ref<BaseHint>> TutorialScreens::hints() {
    return HintList::instance().list();
}

bool TutorialScreens::isWelcomeOpen() {
    const TED* guide = TED::existing();
    return guide && guide->hasDisabledTag(TED::TAG_WELCOME);
}

void TutorialScreens::showFinished(Tutorial id, bool completed) {
    Root::addScreen(make<TutorialFinished>(id, completed));
}

void TutorialScreens::blockZoomOut(bool blocked) {
    if (World* world = World::existing()) {
        world->blockZoomOut(blocked);
    }
}

} // namespace quellan
