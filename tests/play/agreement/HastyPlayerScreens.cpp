// What the hasty player does by way of the screens.

#include <fmt/core.h>

#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "harness/LayoutCheck.h"
#include "harness/app/Home.h"
#include "play/agreement/HastyPlayer.h"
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
#include "system/UI/XButton.h"
#include "system/UI/XTextInput.h"
#include "system/UI/XUIManager.h"

namespace quellan::test {
namespace {

// Time that a screen gets to load and settle before its buttons are compared.
constexpr int LOOK_MS = 2000;

// The name is what UIDriver looks up, and may include the parent when the button's own name is not
// enough.
struct Button {
    const char* name;
    /// What a tap on it may send, once each.
    std::vector<std::string> requests;
};

// An empty list means that a tap allows nothing, so a counted request that it sets off is a fault.
// Several paths stand where the same name can lead to different requests, depending on the screen
// or on what is selected; each of them is allowed once per tap.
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

// The buttons by which a question is answered; closeScreens also uses them to find questions that
// are still open.
constexpr const char* ANSWERS[] = {"uiBtOk", "uiBtA", "uiBtB"};

/// Which of a screen's buttons can be pressed.
std::map<std::string, bool> readyButtons(XDisplayObject& screen) {
    // Buttons with the same path are told apart by a running number: the second one at a path gets
    // the key of that path followed by 2. Keys of two screens therefore match only if their
    // buttons are visited in the same order.
    std::map<std::string, bool> ready;
    std::map<std::string, int> namesakes;
    forEachShown(screen, [&](XDisplayObject& element) {
        // That one follows what the player has picked.
        const bool differs = element.name() == "uiBtMiniScheduleOk";
        if (dynamic_cast<const XButton*>(&element) && !differs) {
            const std::string path = pathOf(element);
            ready[fmt::format("{} {}", path, ++namesakes[path])] = element.enabled();
        }
    });
    return ready;
}

} // namespace

// Opens a random screen and keeps the way to open it, so that findLockedButtons can build the same
// one again.
void HastyPlayer::openScreen() {
    using Opener = std::function<XDisplayObject*()>;
    // Turns a maker into an opener that builds and adds a new screen on each call.
    const auto screen = [](auto make) -> Opener { return [make] { return Root::addScreen(make()); }; };
    // Player and good are drawn once and captured by value, so that reopening shows the same
    // subject and does not roll the dice again.
    const int neighbour = anyNeighbour();
    const GoodType good = anyGood();
    // Held weakly, because the transporter may be sold before the panel is opened again; there is
    // then no screen, and the result is null.
    const Opener transporterPanel = [transporter = Weak<Transporter>(anyTransporter())]() -> XDisplayObject* {
        return transporter ? transporter->openSelector() : nullptr;
    };
    // The transporter stands here twice and so has 2 chances in 11. The colony, 1 or 2, is drawn
    // as the table is built, even if another entry is chosen.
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
    // The opener is copied, since the table it comes from ends with this method.
    mReopen = open;
    mScreen = open();
}

// Notes which buttons can be pressed, closes everything, opens the screen anew and compares. All
// screens are closed even when there is nothing to compare.
std::vector<std::string> HastyPlayer::findLockedButtons() {
    const bool isOpen = mScreen && mScreen->visible();
    const auto before = isOpen ? readyButtons(*mScreen) : std::map<std::string, bool>();
    closeScreens();
    if (!isOpen) {
        return {};
    }
    // The old screen may outlive its closing, so it is disposed of before its successor is built.
    if (mScreen) {
        mScreen->dispose();
    }
    mGame.skipAhead(LOOK_MS);
    mScreen = mReopen();
    mGame.skipAhead(LOOK_MS);
    std::vector<std::string> differences;
    // If no screen comes back, the old state is compared with itself and yields nothing. Buttons
    // found on only one of the two screens are passed over. The state read here is the new one, so
    // ready means that the button was locked before.
    for (const auto& [button, ready] : mScreen ? readyButtons(*mScreen) : before) {
        if (const auto found = before.find(button); found != before.end() && found->second != ready) {
            differences.push_back(
                fmt::format("{} is {}, but not when its screen is opened anew", button, ready ? "locked" : "ready"));
        }
    }
    return differences;
}

bool HastyPlayer::tap(const std::string& path, const std::vector<std::string>& requests, int times) {
    int taps = 0;
    for (; taps < times; ++taps) {
        // Looked up again for each tap, because the one before may have closed, moved or covered
        // the button; the series then ends early.
        XDisplayObject* element = UIDriver::shown(path);
        if (!element || !reachablePoint(*element, XUIManager::instance())) {
            break;
        }
        // A disabled button is tapped all the same, but without an allowance, so a counted request
        // from it shows up as a fault. Three taps on an enabled one allow three sendings.
        if (element->enabled()) {
            allow(requests);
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
        // Being shown is enough to be offered here. Whether the button can be reached is checked
        // in tap, which may then do nothing.
        if (UIDriver::shown(button.name)) {
            offered.push_back(&button);
        }
    }
    if (offered.empty()) {
        return openScreen();
    }
    const Button& button = *mDice.oneOf(offered);
    // One time in five the button is tapped three times in a row, to see whether its action is
    // sent more often than it should be.
    tap(button.name, button.requests, mDice.chance(0.2) ? 3 : 1);
    if (mDice.chance(0.7)) {
        answerQuestion();
    }
}

// Gives no allowance of its own: what a confirmation sends must be covered by the tap that raised
// the question. An answer that is not on screen has no effect.
void HastyPlayer::answerQuestion() {
    tap(mDice.oneOf(ANSWERS));
}

void HastyPlayer::closeScreens() {
    mJournal.note("closes all screens");
    VeskScreen::closeScreens();
    // Questions that are still shown are found by their answer buttons, and the screen around each
    // is closed without answering.
    for (const char* answer : ANSWERS) {
        if (XDisplayObject* question = UIDriver::shown(answer)) {
            question->ancestor<XScreen>()->close();
        }
    }
}

/// What the screens first have to ask for its price.
void HastyPlayer::invest() {
    const bool builds = mDice.chance(0.5);
    if (builds) {
        Root::addScreen(make<FactoryBuild>(&homeBuildingSite()));
    } else {
        Root::addScreen(make<FactoryInvest>(&homeFactory(anyGood())));
    }
    // Gives the price time to arrive. If the button is still missing or covered, tap does nothing
    // and allows nothing.
    mGame.skipAhead(LONGEST_PAUSE_MS);
    builds ? tap("uiBtPay", {"location/build"}) : tap("uiBtFactoryInvest", {"location/invest"});
}

void HastyPlayer::foundGuild() {
    mJournal.note("founds a guild");
    Root::addScreen(make<GuildCreate>());
    mGame.skipAhead(LONGEST_PAUSE_MS);
    // The field has to be tapped first to enter input mode, which the check below requires before
    // anything is typed. Only then is the guild created, so a failed start spends no allowance.
    tap("uiNameInput");
    const auto* name = as<XTextInput>(UIDriver::shown("uiNameInput"));
    if (name && name->isInputMode()) { // What was done before may just have opened another screen in its place.
        mGame.type("uiNameInput", fmt::format("Guild {}", mDice.below(1000)));
        tap("uiBtCreate", {"guild/create"});
    }
}

} // namespace quellan::test
