#include "screens/overlay/PhaseBlock.h"

#include <string>

#include "game/manager/StateManager.h"
#include "support/Numbered.h"
#include "system/clock/Countdown.h"
#include "system/config/ConfigManager.h"
#include "system/utils/Utils.h"

namespace quellan {

PhaseBlock::PhaseBlock() : XScreen(true) {}

void PhaseBlock::setUp() {
    XScreen::setUp();
    load("PhaseBlock.xml");
}

void PhaseBlock::onLoadComplete() {
    onStateUpdate();
    for (const EventType change : {StateManager::NEW_ERA, StateManager::UPDATE}) {
        registerXEventListener(StateManager::instance(), change, &PhaseBlock::onStateUpdate);
    }
    XScreen::onLoadComplete();
}

void PhaseBlock::onStateUpdate() {
    const StateManager& state = StateManager::instance();
    const bool endgame = state.endgame();
    setVisible(!state.ended());
    findSafe("uiImgProgress").setRelativeWidth(Utils::fSat(state.eraProgress()));
    setText("uiEraName", endgame ? "SID_PHASEX" : numbered("SID_PHASE", state.phase()));
    setText("uiEraCurrent", std::to_string(state.phase() + 1));
    setText("uiEraNext", std::to_string(state.phase() + 2));
    setVisible("uiEraCurrent", !endgame);
    setVisible("uiEraNext", !endgame && state.phase() != ConfigManager::settings()["misc"]["lastEra"].toInt(-1));
    setVisible("uiImgEraEndgame", endgame);
    setVisible("uiImgEraEnd", endgame);

    kill(mCountdown);
    mCountdown = make<Countdown>(toInt(state.phaseRemaining()), true, findText("uiEraDays"), "SID_COUNTDOWN_PHASES");
}

} // namespace quellan
