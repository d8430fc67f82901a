/*
 * Finds a step's target and builds its text. The searches run anew on each call and give null for
 * whatever is absent or hidden. setParent() must come before text(), which takes the tutorial's
 * name from the parent.
 */
#include "screens/tutorial/TutorialStep.h"

#include <fmt/core.h>

#include <string>
#include <string_view>

#include "game/tutorial/TutorialManager.h"
#include "game/world/entities/Location.h"
#include "screens/tutorial/BaseTutorial.h"
#include "system/UI/XContainer.h"
#include "system/UI/XUIManager.h"
#include "system/locale/Loca.h"

namespace quellan {

void TutorialStep::setParent(BaseTutorial* tutorial) {
    mParent = tutorial;
}

bool TutorialStep::stepOk() const {
    // Step 3 is due while the best step is 2; once its own press raises that to 3, it no longer
    // is.
    return TutorialManager::instance().bestStep() == mStep - 1;
}

std::string TutorialStep::text() const {
    // The number is padded to two digits, so step 3 looks for a key ending in _STEP03.
    return Loca::translate(fmt::format("SID_TUT_{}_STEP{:02}", mParent->name(), mStep), textParams());
}

XDisplayObject* TutorialStep::target() {
    return mTargetName.empty() ? nullptr : visibleIn(&ui(), mTargetName);
}

XDisplayObject& TutorialStep::ui() {
    return XUIManager::instance();
}

XDisplayObject* TutorialStep::visibleIn(const XDisplayObject* parent, std::string_view name) {
    XDisplayObject* found = parent ? parent->findVisible(name) : nullptr;
    return found && found->visible() ? found : nullptr;
}

XDisplayObject* TutorialStep::onMapMarker(int locationId, std::string_view name) {
    const Location* location = Location::find(locationId);
    // An unknown location passes null on, which visibleIn() accepts.
    return visibleIn(location ? location->miniInfo() : nullptr, name);
}

XContainer* TutorialStep::scrollTo(std::string_view rowName) {
    XContainer* row = ui().find<XContainer>(rowName);
    if (row) {
        row->center();
    }
    return row;
}

} // namespace quellan
