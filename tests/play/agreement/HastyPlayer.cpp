#include "play/agreement/HastyPlayer.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "game/chat/ChatManager.h"
#include "game/data/TransporterReplacement.h"
#include "game/data/TransporterView.h"
#include "game/guild/GuildManager.h"
#include "game/habitat/HabitatManager.h"
#include "game/manager/ContainerManager.h"
#include "game/manager/FriendManager.h"
#include "game/manager/TransporterManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/profile/ProfileManager.h"
#include "game/research/ResearchManager.h"
#include "game/schedule/ScheduleManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/data/TrackManager.h"
#include "harness/LayoutCheck.h"
#include "harness/app/Home.h"
#include "screens/Root.h"
#include "screens/VeskScreen.h"
#include "screens/factory/FactoryBuild.h"
#include "screens/factory/FactoryInvest.h"
#include "screens/guild/GuildCentral.h"
#include "screens/guild/GuildCreate.h"
#include "screens/mtx/IngameShop.h"
#include "screens/mtx/LostAndFound.h"
#include "screens/player/PlayerInfo.h"
#include "screens/transporter/BuyTransporter.h"
#include "screens/transporter/route/MiniSchedule.h"
#include "standin/game/Realm.h"
#include "system/UI/XButton.h"
#include "system/UI/XText.h"
#include "system/UI/XUIManager.h"

namespace quellan::test {
namespace {

using enum GoodType;

constexpr GoodType GOODS[] = {FOOD, SALTS};
constexpr int LONGEST_PAUSE_MS = 1500;
constexpr int LOOK_MS = 2000;
/// So few that one is met again.
constexpr std::size_t ACQUAINTANCES = 4;

/// What a tap on the button may send, once each.
struct Button {
    const char* name;
    std::vector<std::string> paths;
};

const Button BUTTONS[] = {
    {"uiBtBoost", {"transporter/boost"}},
    {"uiBtMaintenance", {"transporter/repair"}},
    {"uiBtSell", {"player/sell/transporter"}},
    {"uiBtPlugin", {}},
    {"uiInventory/uiBtItem", {}},
    {"uiBtUsePlugin", {"transporter/item", "player/item/equip"}},
    {"uiBtRemove", {"transporter/item/unequip", "player/item/unequip"}},
    {"uiBtDeletePlugin", {"player/item/destroy"}},
    {"uiBtBuyThisTransporter",
     {"player/buy/transporter", "player/sell/transporter", "transporter/item", "transporter/boost"}},
    {"uiBtMoneyBuy", {"shop/buy"}},
    {"uiBtMtxBuy", {"shop/buy"}},
    {"uiBtContainer", {"lottery/play"}},
    {"uiBtFactoryInvest", {"location/invest"}},
    {"uiBtPay", {"location/build", "guild/donate"}},
    {"uiBtCreate", {"guild/create"}},
    {"uiBtPromote", {"guild/promote"}},
    {"uiBtDemote", {"guild/demote"}},
    {"uiBtInvite", {"guild/invite"}},
    {"uiBtAddFriend", {"friends/request"}},
    {"uiBtRemoveFriend", {"friends/unfriend"}},
    {"uiBtMiniScheduleOk", {"player/buy/container"}},
    {"uiBtAcceptSchedule", {}},
    {"uiBtBuyMissingContainer", {"player/buy/container"}},
    {"uiBtHome", {}},
    {"uiBtAccept", {}},
    {"uiBtRssButton", {}},
    {"uiLeftBlockContent/uiBtGuild", {}},
    {"uiLeftBlockContent/uiBtPlayer", {}},
    {"uiBtPlayerPlugin1", {}},
    {"uiBtPlayerPlugin2", {}},
};

constexpr const char* ANSWERS[] = {"uiBtOk", "uiBtA", "uiBtB"};

ProfileManager& profile() {
    return ProfileManager::instance();
}

/// Which of a screen's buttons can be pressed.
std::map<std::string, bool> readyButtons(XDisplayObject& screen) {
    std::map<std::string, bool> ready;
    std::map<std::string, int> namesakes;
    forEachShown(screen, [&](XDisplayObject& element) {
        // Those follow what the player has picked, and the era in which the screen was opened.
        const bool differs = element.name() == "uiBtMiniScheduleOk" || element.name().starts_with("uiBtPhase");
        if (dynamic_cast<const XButton*>(&element) && !differs) {
            const std::string path = pathOf(element);
            ready[fmt::format("{} {}", path, ++namesakes[path])] = element.enabled();
        }
    });
    return ready;
}

} // namespace

void HastyPlayer::act() {
    struct Move {
        double weight;
        void (HastyPlayer::*play)();
    };
    static constexpr Move MOVES[] = {
        {8, &HastyPlayer::openScreen},
        {25, &HastyPlayer::tapButton},
        {6, &HastyPlayer::answerQuestion},
        {3, &HastyPlayer::closeScreens},
        {8, &HastyPlayer::workWithTransporter},
        {3, &HastyPlayer::moveTransporterPlugin},
        {4, &HastyPlayer::movePlayerPlugin},
        {2, &HastyPlayer::recyclePlugin},
        {2, &HastyPlayer::buyTransporter},
        {1, &HastyPlayer::replaceTransporter},
        {2, &HastyPlayer::editRoute},
        {3, &HastyPlayer::tradeLicences},
        {5, &HastyPlayer::build},
        {2, &HastyPlayer::research},
        {2, &HastyPlayer::connect},
        {3, &HastyPlayer::callOnPlayer},
        {3, &HastyPlayer::workInGuild},
        {1, &HastyPlayer::solveTutorial},
        {1, &HastyPlayer::changeSettings},
        {1, &HastyPlayer::chat},
        {2, &HastyPlayer::invest},
    };
    const Move& move = *mDice.weighted(MOVES);
    do {
        (this->*move.play)();
    } while (mDice.chance(0.25)); // Before anything has been answered.
    pause();
}

void HastyPlayer::pause() {
    mGame.frame();
    if (mDice.chance(0.6)) {
        mGame.skipAhead(mDice.below(LONGEST_PAUSE_MS));
    }
}

void HastyPlayer::allow(const std::vector<std::string>& paths) {
    for (const std::string& path : paths) {
        mServer.allow(path);
    }
}

void HastyPlayer::openScreen() {
    using Opener = std::function<XDisplayObject*()>;
    const auto screen = [](auto make) -> Opener { return [make] { return Root::addScreen(make()); }; };
    const int neighbour = anyNeighbour();
    const GoodType good = mDice.oneOf(GOODS);
    const Opener transporterPanel = [transporter = Weak<Transporter>(anyTransporter())]() -> XDisplayObject* {
        return transporter ? transporter->openSelector() : nullptr;
    };
    const std::pair<const char*, Opener> openers[] = {
        {"the shop of transporters", screen([] { return make<BuyTransporter>(HOME); })},
        {"the shop", screen([] { return make<IngameShop>(); })},
        {"the lottery", screen([] { return make<LostAndFound>(); })},
        {"a factory's investments", screen([good] { return make<FactoryInvest>(&homeFactory(good)); })},
        {"a building site", screen([] { return make<FactoryBuild>(&homeBuildingSite()); })},
        {"the guild", screen([] { return make<GuildCentral>(); })},
        {"a player", screen([neighbour] { return make<PlayerInfo>(neighbour); })},
        {"the quick send", screen([good] { return make<MiniSchedule>(HOME, good, false); })},
        {"a transporter", transporterPanel},
        {"a transporter", transporterPanel},
        {"a colony", [colony = 1 + mDice.below(2)] { return Colony::find(colony)->openSelector(); }},
    };
    const auto& [name, open] = mDice.oneOf(openers);
    mJournal.note(fmt::format("opens {}", name));
    mReopen = open;
    mScreen = open();
}

std::vector<std::string> HastyPlayer::findLockedButtons() {
    const bool isOpen = mScreen && mScreen->visible();
    const auto before = isOpen ? readyButtons(*mScreen) : std::map<std::string, bool>();
    closeScreens();
    if (!isOpen) {
        return {};
    }
    if (mScreen) {
        mScreen->dispose();
    }
    mGame.skipAhead(LOOK_MS);
    mScreen = mReopen();
    mGame.skipAhead(LOOK_MS);
    std::vector<std::string> differences;
    for (const auto& [button, ready] : mScreen ? readyButtons(*mScreen) : before) {
        if (const auto found = before.find(button); found != before.end() && found->second != ready) {
            differences.push_back(
                fmt::format("{} is {}, but not when its screen is opened anew", button, ready ? "locked" : "ready"));
        }
    }
    return differences;
}

bool HastyPlayer::tap(const std::string& path, int times) {
    int taps = 0;
    for (; taps < times; ++taps) {
        XDisplayObject* element = UIDriver::shown(path);
        if (!element || !reachablePoint(*element, XUIManager::instance())) {
            break;
        }
        mGame.tap(element);
    }
    if (taps > 0) {
        mJournal.note(fmt::format("has tapped {} {} times", path, taps));
    }
    return taps > 0;
}

void HastyPlayer::tapButton() {
    std::vector<const Button*> offered;
    for (const Button& button : BUTTONS) {
        if (UIDriver::shown(button.name)) {
            offered.push_back(&button);
        }
    }
    if (offered.empty()) {
        return openScreen();
    }
    const Button& button = *mDice.oneOf(offered);
    const int times = mDice.chance(0.2) ? 3 : 1;
    for (int i = 0; i < times; ++i) {
        allow(button.paths);
    }
    tap(button.name, times);
    if (mDice.chance(0.7)) {
        answerQuestion();
    }
}

void HastyPlayer::answerQuestion() {
    tap(mDice.oneOf(ANSWERS));
}

void HastyPlayer::closeScreens() {
    mJournal.note("closes all screens");
    VeskScreen::closeScreens();
    for (const char* answer : ANSWERS) {
        if (XDisplayObject* question = UIDriver::shown(answer)) {
            question->ancestor<XScreen>()->close();
        }
    }
}

Transporter* HastyPlayer::anyTransporter() {
    const auto& fleet = ownFleet().transporters();
    return fleet.empty() ? nullptr : fleet[mDice.below(fleet.size())];
}

int HastyPlayer::anyNeighbour() {
    std::vector<int> others;
    for (const auto& [id, player] : mServer.realm().players) {
        if (id != mServer.playerId() && (!player.isNeighbour || others.size() < ACQUAINTANCES)) {
            others.push_back(id);
        }
    }
    return mDice.oneOf(others);
}

int HastyPlayer::anySlot() {
    const auto& items = InventoryManager::instance().itemList();
    return items.empty() ? 0 : InventoryManager::instance().getItemSlot(mDice.oneOf(items));
}

void HastyPlayer::workWithTransporter() {
    Transporter* transporter = anyTransporter();
    if (!transporter) {
        return buyTransporter();
    }
    const int work = mDice.below(6);
    mJournal.note(fmt::format("work {} with transporter {}", work, transporter->id()));
    switch (work) {
        case 0:
            allow({"transporter/boost"});
            return transporter->toggleBoost();
        case 1:
            allow({"transporter/repair"});
            return transporter->repair();
        case 2:
            return transporter->rename(fmt::format("Hauler {}", mDice.below(100)));
        case 3:
            allow({"player/sell/transporter"});
            return transporter->sell();
        default: {
            const GoodType good = mDice.oneOf(GOODS);
            return transporter->send(homeFactory(good).id(), HOME, good);
        }
    }
}

void HastyPlayer::moveTransporterPlugin() {
    Transporter* transporter = anyTransporter();
    if (!transporter || !InventoryManager::instance().isCurrent()) {
        return;
    }
    if (mDice.chance(0.6)) {
        const int slot = anySlot();
        mJournal.note(fmt::format("puts the plugin of slot {} into transporter {}", slot, transporter->id()));
        allow({"transporter/item"});
        transporter->useItem(slot);
    } else if (!transporter->hasFreeSlot()) {
        mJournal.note(fmt::format("takes the plugin out of transporter {}", transporter->id()));
        allow({"transporter/item/unequip"});
        transporter->removeItem();
    }
}

void HastyPlayer::movePlayerPlugin() {
    InventoryManager& inventory = InventoryManager::instance();
    if (!inventory.isCurrent()) {
        return;
    }
    const int target = mDice.below(profile().slots().size());
    if (inventory.hasPlayerItems() && mDice.chance(0.6)) {
        const int slot = inventory.getItemSlot(mDice.oneOf(inventory.playerItemList()));
        mJournal.note(fmt::format("equips the plugin of slot {} at {}", slot, target));
        allow({"player/item/equip"});
        profile().useItem(slot, target);
    } else if (profile().slots()[target] > 0) {
        mJournal.note(fmt::format("takes off the plugin at {}", target));
        allow({"player/item/unequip"});
        profile().removeItem(target);
    }
}

void HastyPlayer::recyclePlugin() {
    InventoryManager& inventory = InventoryManager::instance();
    if (inventory.isCurrent() && inventory.hasTransporterItems()) {
        const int slot = anySlot();
        mJournal.note(fmt::format("recycles the plugin of slot {}", slot));
        allow({"player/item/destroy"});
        inventory.deleteItem(slot);
    }
}

void HastyPlayer::buyTransporter() {
    mJournal.note("buys a transporter");
    allow({"player/buy/transporter"});
    TransporterManager::instance().buy(1, HOME);
}

void HastyPlayer::replaceTransporter() {
    TransporterReplacement& replacement = TransporterReplacement::instance();
    Transporter* transporter = anyTransporter();
    if (transporter && !replacement.running()) {
        mJournal.note(fmt::format("replaces transporter {}", transporter->id()));
        allow({"player/sell/transporter", "player/buy/transporter", "transporter/item", "transporter/boost"});
        replacement.start(*transporter, 1, HOME);
    }
}

void HastyPlayer::editRoute() {
    ScheduleManager& editor = ScheduleManager::instance();
    if (!editor.active()) {
        if (const Transporter* transporter = anyTransporter()) {
            mJournal.note(fmt::format("edits the route of transporter {}", transporter->id()));
            editor.start(transporter->id());
            mGame.skipAhead(mDice.below(2 * LONGEST_PAUSE_MS));
        }
    }
    if (editor.active()) {
        const GoodType good = mDice.oneOf(GOODS);
        editor.deleteAll();
        editor.load(homeFactory(good).id(), good);
        editor.unload(HOME);
    }
}

void HastyPlayer::tradeLicences() {
    const std::vector<ContainerOrder> order = {{mDice.oneOf(GOODS), 1 + mDice.below(4)}};
    const bool buys = mDice.chance(0.7);
    mJournal.note(fmt::format("{} {} licences", buys ? "buys" : "sells", order.front().number));
    allow({buys ? "player/buy/container" : "player/sell/container"});
    buys ? ContainerManager::instance().buyContainer(order) : ContainerManager::instance().sellContainer(order);
}

void HastyPlayer::build() {
    const auto& buildings = HabitatManager::instance().ownView().getBuildings();
    HabitatBuilding& building = *mDice.oneOf(buildings);
    mJournal.note(fmt::format("works at the {}", building.typeName()));
    if (building.underConstruction()) {
        if (mDice.chance(0.4)) {
            allow({"building/upgrade/cancel"});
            return building.cancel();
        }
        allow({"building/upgrade/quicken"});
        building.finishInstant();
    } else if (building.level() == 0) {
        int site = 1;
        while (std::ranges::count(buildings, site, &HabitatBuilding::hotspotId) > 0) {
            ++site;
        }
        building.setHotspotId(site);
        allow({"building/create"});
        return building.upgrade();
    } else if (building.producer() && mDice.chance(0.7)) {
        if (mDice.chance(0.3)) {
            allow({"building/production/change"});
            return building.changeIntervall(mDice.oneOf(building.productionList()).id);
        }
        if (building.readyForCollect()) {
            allow({"building/production/collect"});
            return building.collect();
        }
        allow({"building/production/finish"});
        building.collectInstant();
    } else if (building.destroyable() && mDice.chance(0.2)) {
        allow({"building/destroy"});
        building.destroy();
    } else {
        allow({"building/upgrade"});
        return building.upgrade();
    }
    mGame.skipAhead(500);
    tap("uiBtOk");
}

void HastyPlayer::research() {
    std::vector<int> open;
    for (const Ref<Tech>& tech : ResearchManager::instance().ownView()->techs()) {
        if (tech->researchable() && !tech->researched() && tech->phase() == 0) {
            open.push_back(tech->id());
        }
    }
    if (!open.empty()) {
        const int id = mDice.oneOf(open);
        mJournal.note(fmt::format("researches tech {}", id));
        allow({"player/research"});
        ResearchManager::instance().ownView()->research(id);
    }
}

void HastyPlayer::connect() {
    TrackManager& tracks = TrackManager::instance();
    std::vector<int> open;
    for (const int id : tracks.availableLocations()) {
        if (!tracks.isUserLocation(id) && !tracks.isOrdered(id)) {
            open.push_back(id);
        }
    }
    if (!open.empty()) {
        const int id = mDice.oneOf(open);
        mJournal.note(fmt::format("connects location {}", id));
        allow({"player/buy/location"});
        tracks.buyLocation(id);
    }
}

void HastyPlayer::callOnPlayer() {
    FriendManager& friends = FriendManager::instance();
    const int other = anyNeighbour();
    mJournal.note(fmt::format("calls on player {}", other));
    if (mServer.realm().player(other).friends.contains(mServer.playerId()) && mDice.chance(0.8)) {
        friends.confirm(other);
    } else if (friends.getFriends().contains(other)) {
        allow({"friends/unfriend"});
        friends.removePlayer(other);
    } else {
        allow({"friends/request"});
        friends.invitePlayer(other);
    }
}

void HastyPlayer::workInGuild() {
    GuildManager& guild = GuildManager::instance();
    if (!guild.hasGuild()) {
        mJournal.note("founds a guild");
        Root::addScreen(make<GuildCreate>());
        mGame.skipAhead(LONGEST_PAUSE_MS);
        if (tap("uiNameInput")) {
            mGame.type("uiNameInput", fmt::format("Guild {}", mDice.below(1000)));
            allow({"guild/create"});
            tap("uiBtCreate");
        }
        return;
    }
    const int work = mDice.below(6);
    mJournal.note(fmt::format("work {} in the guild", work));
    if (work == 0) {
        allow({"guild/donate"});
        guild.donate();
    } else if (work == 1) {
        guild.saveMOTD(fmt::format("Haul {}", mDice.below(100)));
    } else if (work == 2 || guild.members().size() < 2) {
        allow({"guild/invite"});
        guild.invitePlayer(anyNeighbour());
    } else if (work == 3 && mDice.chance(0.2)) {
        allow({"guild/leave"});
        guild.leave();
    } else {
        const int member = mDice.oneOf(guild.members()).id;
        const bool raises = mDice.chance(0.6);
        allow({raises ? "guild/promote" : "guild/demote"});
        raises ? guild.promote(member) : guild.demote(member);
    }
}

void HastyPlayer::solveTutorial() {
    const Tutorial id{mDice.oneOf(enumRows<Tutorial>()).value};
    mJournal.note(fmt::format("solves {}", enumName(id)));
    TutorialManager::instance().solve(id);
}

void HastyPlayer::chat() {
    mJournal.note("chats");
    ChatManager::instance().globalChannel().send(fmt::format("Hello {}", mDice.below(100)));
}

/// What the screens first have to ask for its price.
void HastyPlayer::invest() {
    const bool builds = mDice.chance(0.5);
    if (builds) {
        Root::addScreen(make<FactoryBuild>(&homeBuildingSite()));
    } else {
        Root::addScreen(make<FactoryInvest>(&homeFactory(mDice.oneOf(GOODS))));
    }
    mGame.skipAhead(LONGEST_PAUSE_MS);
    allow({builds ? "location/build" : "location/invest"});
    tap(builds ? "uiBtPay" : "uiBtFactoryInvest");
}

void HastyPlayer::changeSettings() {
    mJournal.note("changes the settings");
    profile().setSetting(ProfileSettings::NO_MTX_POPUP, mDice.chance(0.8));
    profile().setSetting(ProfileSettings::TRANSPORTER_LIST_SORT_IDX, mDice.below(4));
    profile().saveSettings();
}

} // namespace quellan::test
