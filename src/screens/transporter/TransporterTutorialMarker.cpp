/*
 * Moves a map marker through tutorial steps, driven by a timer and by whether the transporter
 * carries a good. Each update lets advance check for the next step, or queues the marker for
 * disposal if the transporter has gone. Step, start time and text change together in enter.
 */
#include "screens/transporter/TransporterTutorialMarker.h"

#include <cstdint>
#include <string>

#include "game/tutorial/TutorialManager.h"
#include "game/world/entities/Transporter.h"
#include "screens/map/UIMapContainer.h"
#include "system/clock/DisposeManager.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr std::uint32_t STEP_TIME = 13000; ///< milliseconds
constexpr double MIN_READABLE_SCALE = 0.8;
// The explanation's height above the transporter, or above the list of those that wait at a place.
constexpr double ABOVE_TRANSPORTER = -224;
constexpr double ABOVE_WAITING_LIST = -584;

} // namespace

TransporterTutorialMarker::TransporterTutorialMarker(Transporter& transporter) : mTransporter(&transporter) {}

void TransporterTutorialMarker::setUp() {
    WorldMarker::setUp();
    setPerspectiveMinScale(MIN_READABLE_SCALE);
    setTarget(mTransporter->posHandle());
    enter(SENT);
    UIMapContainer::instance().addChild(this);
}

void TransporterTutorialMarker::update() {
    if (mTransporter) {
        advance();
        findSafe("uiExplanation").setY(mTransporter->waiting() ? ABOVE_WAITING_LIST : ABOVE_TRANSPORTER);
    } else {
        DisposeManager::instance().add(this);
    }
    WorldMarker::update();
}

void TransporterTutorialMarker::advance() {
    const bool loaded = mTransporter->currentGoodType() != NO_GOOD;
    if (mStep == SENT && elapsed()) {
        enter(UNDER_WAY);
    }
    // Steps 1, 3 and 4 end by time, while 2 waits for a load and 5 for an empty hold. A load
    // during SENT or an unexpired UNDER_WAY jumps straight to LOADED. Unloading during 3 or 4
    // takes effect only once 5 is reached.
    if ((mStep == UNDER_WAY || mStep == LOADED || mStep == HAULING) && elapsed()) {
        enter(static_cast<Step>(mStep + 1));
    } else if (mStep < LOADED && loaded) {
        enter(LOADED);
    } else if (mStep == AWAITING_DELIVERY && !loaded) {
        // Set directly, because enter would ask for a seventh text, letter G. DONE matches no
        // branch above, so a further update before disposal cannot solve the tutorial twice.
        mStep = DONE;
        TutorialManager::instance().solve(Tutorial::MINI_SCHEDULE);
        DisposeManager::instance().add(this);
    }
}

void TransporterTutorialMarker::enter(Step step) {
    mStep = step;
    mStepStart = Utils::timer();
    // The letters follow the enum's order, SENT giving A and LOADED giving D, so reordering the
    // steps would swap their texts.
    const char letter = static_cast<char>('A' + step);
    setName(std::string("uiMiniTutMarker") + letter);
    setText("uiTxtStep", std::string("SID_MINI_TUT_MARKER_") + letter);
}

bool TransporterTutorialMarker::elapsed() const {
    return Utils::timer() - mStepStart > STEP_TIME;
}

} // namespace quellan
