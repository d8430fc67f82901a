/*
 * Fills a ranking row from one colony's record, and on a tap moves the world camera to that colony
 * and reports its id. Rows are reused for other colonies, so setContainerData must set again all
 * that depends on the entry, the mark included.
 */
#include "screens/stats/ColonyContainer.h"

#include "game/profile/ProfileManager.h"
#include "game/utils/GoodUtils.h"
#include "game/world/WorldScene.h"
#include "game/world/entities/EntityManager.h"
#include "support/Bounds.h"
#include "support/GameRules.h"
#include "system/config/ConfigManager.h"
#include "system/locale/Loca.h"

#include <fmt/core.h>

#include <algorithm>
#include <string>
#include <utility>

namespace quellan {

namespace {

/// What a colony without any experience is shown to have.
constexpr double BASE_GROWTH = 1000;

// With 500 points at a level that starts at 500, a change of -20 is shown as +0 after a total of
// 1500. With 700 points the loss stays visible, after 1700. The plus is added by hand, while a
// minus comes with the number.
std::string growthText(const Value& colony) {
    const double xp = colony["xp"].toNumber(0);
    const int levelStart =
        xpToReach(readLevel(colony["level"]), ConfigManager::settings()["colony"]["xpPerLevel"].toNumber());
    double change = colony["xpAdded"].toNumber(0);
    if (xp <= levelStart) {
        change = std::max(0.0, change); // A colony never drops a level.
    }
    return fmt::format("{}({}{})", Loca::number(BASE_GROWTH + xp), change >= 0 ? "+" : "", Loca::number(change));
}

} // namespace

void ColonyContainer::setUp() {
    XContainer::setUp();
    // The id is read at the time of the tap, so this one handler serves every colony that the row
    // shows in turn.
    onClick("uiBtColony", [this] {
        WorldScene::get().setCameraTarget(mId);
        dispatchSimpleXEvent(SELECTION, Value(mId));
    });
}

void ColonyContainer::setContainerData(const Value& entry) {
    mId = entry["id"].toInt();
    showWeakestGood(entry);
    setPlainText("uiTxtRank", entry["rank"].toText());
    setText("uiTxtLevel", translate("SID_LEVEL_SHORT", {entry["level"].toInt()}));
    setText("uiTxtName", EntityManager::instance().getName(mId));
    setText("uiTxtXP", growthText(entry));
    setText("uiTxtPlayer", Loca::number(entry["activePlayers"].toNumber(0)));
    findSafe("uiImgLeft")
        .applyTemplate(mId == ProfileManager::instance().homeColonyId() ? "tColorGold" : "tColorWhite");
    // A reused row may still carry the mark of the colony before.
    setMark(false);
}

void ColonyContainer::showWeakestGood(const Value& entry) {
    // A lowest good of 0 or less is replaced by type 1, so that there is a colour and an icon to
    // show.
    const GoodType good{std::max(1, entry["lowestGood"].toInt())};
    findSafe("uiImgButton").setGreen(GoodUtils::getGoodColor(good));
    setImage("uiImgIconIn", GoodUtils::getIcon(good));
    // The fill level is a fraction of the bar: 0.4 fills 40 percent, and 1.2 is cut to the full
    // width.
    findSafe("uiImgProgress").setRelativeWidth(std::clamp(entry["lowestFillLevel"].toNumber(0), 0.0, 1.0));
}

void ColonyContainer::setMark(bool marked) {
    // The template is applied only when the mark changes, so repeated calls with the same value
    // cost nothing.
    if (std::exchange(mMarked, marked) != marked) {
        findSafe("uiImgRight").applyTemplate(marked ? "tColorGoldBright" : "tColorWhite");
    }
}

} // namespace quellan
