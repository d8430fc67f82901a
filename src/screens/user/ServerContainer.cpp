/*
 * Shows a game server as a list row and decides whether it can be entered. setUp() fills in the
 * name and player numbers, then showRound() draws the progress of the round and reports whether it
 * still takes new players, which settles if the row is clickable or dimmed.
 */
#include "screens/user/ServerContainer.h"

#include <algorithm>
#include <string>

#include "support/Bounds.h"
#include "support/Numbered.h"
#include "support/TimeUnits.h"
#include "system/config/ConfigManager.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr double DIMMED = 0.5;

} // namespace

void ServerContainer::setUp() {
    ChoiceRow::setUp();
    const int population = mServer["usersActive"].toInt();
    // Never more online than the population shown beside it: 120 online of 100 active shows 100.
    // An offline server shows 0.
    const int playersOnline = online() ? std::min(mServer["usersOnline"].toInt(), population) : 0;
    setPlainText("uiTxtServerName", mServer["name"].toText());
    setText("uiTxtPlayerOnline", translate("SID_SERVER_ONLINE", {playersOnline}));
    setText("uiTxtPlayerAmount", translate("SID_SERVER_POPULATION", {population}));
    setVisible("uiTxtNew", newServer() && phase() == 0);
    setVisible("uiImgWaben", newServer());

    const bool open = showRound();
    // A closed round shuts out new players only; those who have played there may still enter.
    const bool enterable = online() && (open || !newServer());
    setClickable(enterable);
    setClickableChildren(enterable);
    setAlpha(enterable ? 1 : DIMMED);
}

bool ServerContainer::showRound() {
    const Value& misc = ConfigManager::settings()["misc"];
    // Eras count from 0, hence the 1. With a last era of 4 and 10 days each, the eras take 50
    // days, and an endgame of 10 makes a round of 60. Day 50 is then still open, 51 to 60 are the
    // endgame, and from 61 the round is finished.
    const int eraDays = (1 + readEra(misc["lastEra"])) * readCount(misc["eraLengthDays"]);
    const int roundDays = eraDays + readCount(misc["endgameLengthDays"]);
    // "started" is in seconds and negative for a start in the past: -216000 gives 2.5 elapsed
    // days, which is day 3.
    const double elapsedDays = -mServer["started"].toNumber(0) / SECONDS_PER_DAY;
    const int day = ceilToInt(elapsedDays);

    findSafe("uiImgProgress").setRelativeWidth(Utils::fSat(elapsedDays / roundDays));
    setText("uiTxtDays", translate("SID_PROGRESS_X", {translate("SID_DAY_X", {day})}));
    if (day <= eraDays) {
        const std::string eraName = translate(numbered("SID_PHASE", phase()));
        setText("uiTxtPhase", translate("SID_PHASE_X_NAME", {phase() + 1, eraName}));
    } else if (day > roundDays) {
        setText("uiTxtPhase", "SID_ROUND_FINISHED");
        setAlpha("uiProgressFillLevel", DIMMED);
    } else if (newServer()) {
        // Replaces the day written above, as the round is closed to this player.
        setText("uiTxtDays", "SID_PHASEX");
        setText("uiTxtPhase", "SID_ROUND_CLOSED");
    } else {
        setText("uiTxtPhase", "SID_PHASEX");
    }
    return day <= eraDays;
}

} // namespace quellan
