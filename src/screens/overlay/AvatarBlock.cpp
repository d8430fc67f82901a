/*
 * Fills the player's card and keeps it current. When the layout has loaded, onLoadComplete() draws
 * each part once and then subscribes to the managers, whose events run the same update methods
 * again. Changes to a row's visibility go through showRow(), which only marks the arrangement as
 * stale; update() restacks the rows in the next frame, however many changes came before it. The
 * rank is requested again at a fixed number of ticks. Clicks open the screens for avatar, ranking,
 * guild and items.
 */
#include "screens/overlay/AvatarBlock.h"

#include <algorithm>
#include <iterator>
#include <string_view>
#include <utility>

#include "game/guild/GuildManager.h"
#include "game/manager/ServerEventManager.h"
#include "game/manager/StateManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/profile/ProfileManager.h"
#include "game/profile/ResourceEvent.h"
#include "game/world/WorldScene.h"
#include "game/world/entities/Colony.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/ShortInfo.h"
#include "screens/TextFitting.h"
#include "screens/guild/GuildCentral.h"
#include "screens/guild/GuildCreate.h"
#include "screens/guild/GuildLogo.h"
#include "screens/overlay/BonusText.h"
#include "screens/player/Avatar.h"
#include "screens/player/EditAvatar.h"
#include "screens/stats/Ranking.h"
#include "screens/transporter/items/PlayerItemScreen.h"
#include "screens/user/Register.h"
#include "system/UI/XButton.h"

namespace quellan {

namespace {

constexpr double FIRST_ROW_Y = 35;
constexpr double ROW_GAP = 3;
// The rank is requested once on loading and then at ticks 180, 360 and so on.
constexpr int TICKS_PER_RANKING = 180;
constexpr std::string_view SLOT_BUTTONS[] = {"uiBtPlayerPlugin1", "uiBtPlayerPlugin2"};

ProfileManager& profile() {
    return ProfileManager::instance();
}

// A slot beyond the end of the profile's list counts as empty and gives 0. std::ssize is signed,
// so the comparison with an int mixes no signedness.
int equippedItem(int slot) {
    return slot < std::ssize(profile().slots()) ? profile().slots()[slot] : 0;
}

void openRanking() {
    Root::addScreen(make<Ranking>());
}

} // namespace

void AvatarBlock::setUp() {
    XScreen::setUp();
    disableTransitions();
    load("AvatarBlock.xml");
    onClick("uiBtAvatar", &AvatarBlock::openAvatar);
    onClick("uiBtPlayerRanking", [] { openRanking(); });
    onClick("uiBtPlayerPoints", [] { openRanking(); });
    onClick("uiBtGuild", &AvatarBlock::openGuild);
    // The slot is captured by value, so each button keeps its own number after the loop has ended.
    for (const int slot : {0, 1}) {
        onClick(SLOT_BUTTONS[slot], [this, slot](XButton& button) { openItemScreen(button, slot); });
    }
}

void AvatarBlock::onLoadComplete() {
    XScreen::onLoadComplete();
    ClockManager::instance().addTickObject(this);
    bindAvatar();
    updateName();
    updateRegistration();
    updateGuild();
    updateNoob();
    updateItems();
    updateItemSlots();
    updateEndgameDisplay();
    updateRanking();
    updatePoints();
    listen();
}

void AvatarBlock::bindAvatar() {
    auto* avatar = find<Avatar>("uiAvatar");
    // Registered before setPlayerId() below, so that an event raised by that call would already be
    // heard.
    registerXEventListener(avatar, Avatar::PLAYER_DATA_EVENT, &AvatarBlock::updateGuild);
    avatar->setShowOnlineState(false);
    avatar->setShowGuildLogo(false);
    avatar->setPlayerId(profile().id());
}

void AvatarBlock::listen() {
    for (const EventType change : {GuildManager::EVENT_LEAVE_GUILD, GuildManager::EVENT_GUILD_UPDATE}) {
        registerXEventListener(GuildManager::instance(), change, &AvatarBlock::updateGuild);
    }
    registerXEventListener(profile(), ProfileManager::CHANGE_USER_NAME_EVENT, &AvatarBlock::updateName);
    registerXEventListener(profile(), ProfileManager::REGISTER_EVENT, &AvatarBlock::updateRegistration);
    registerXEventListener(profile(), ProfileManager::UPDATE_EVENT, &AvatarBlock::updateNoob);
    // UPDATE_EVENT thus has two handlers here: updateNoob() from the line above and updateItems().
    for (const EventType change : {ProfileManager::ITEM_CHANGE_EVENT, ProfileManager::UPDATE_EVENT}) {
        registerXEventListener(profile(), change, &AvatarBlock::updateItems);
    }
    registerXEventListener(profile(), ProfileManager::RESOURCE_UPDATE_EVENT, &AvatarBlock::onResourceChange);
    registerXEventListener(InventoryManager::instance(), InventoryManager::UPDATE, &AvatarBlock::updateItemSlots);
    registerXEventListener(ServerEventManager::instance(), ServerEventManager::ITEM_RECEIVED_EVENT,
                           &AvatarBlock::onItemReceived);
    registerXEventListener(StateManager::instance(), StateManager::UPDATE, &AvatarBlock::updateEndgameDisplay);
}

void AvatarBlock::update() {
    // The order of the two conditions matters: until the screen has loaded, the flag is not
    // touched, so a request made earlier is kept. The flag starts as true, which gives the first
    // loaded frame an arrangement without anyone asking.
    if (screenLoaded() && std::exchange(mArrangementInvalid, false)) {
        rearrange();
    }
    XScreen::update();
}

void AvatarBlock::tick() {
    if (++mTickCount % TICKS_PER_RANKING == 0) {
        updateRanking();
    }
}

// Walks the children in their order and gives each visible one the next free position. With
// visible rows of height 100 and 40, the first stands at 35, the second at 138, and a third would
// stand at 181. A hidden row takes no space and keeps its old position until it is shown and
// arranged again.
void AvatarBlock::rearrange() {
    double y = FIRST_ROW_Y;
    for (XDisplayObject* row : children()) {
        if (row->visible()) {
            row->setY(y);
            y += row->height() + ROW_GAP;
        }
    }
}

// Rows must be shown and hidden through this method. A bare setVisible() would leave a gap or an
// overlap until something else asks for an arrangement.
void AvatarBlock::showRow(std::string_view name, bool shown) {
    setVisible(name, shown);
    invalidateBlock();
}

void AvatarBlock::updateName() {
    setPlainText("uiTxtPlayerName", profile().displayName());
    shortenToFit(findText("uiTxtPlayerName"));
}

// An unregistered player sees no guild row; instead the avatar button wobbles, shows an extra text
// and has a tooltip about registering.
void AvatarBlock::updateRegistration() {
    const bool registered = profile().isRegistered();
    showRow("uiBtGuild", registered);
    setTooltip("uiBtAvatar", registered ? "SID_TT_AVATAR" : "SID_TT_AVATAR_REGISTER");
    setAnimation("uiBtAvatar", registered ? "" : "wobble");
    setVisible("uiAvatarText", !registered);
}

void AvatarBlock::updateRanking() {
    // The label is written in the callback, once the profile has its new rank; until then the old
    // text stays.
    profile().updateRanking({this, [this] { setText("uiTxtAvatarRanking", Loca::number(profile().rankingPos())); }});
}

void AvatarBlock::updatePoints() {
    setText("uiTxtAvatarPoints", Loca::number(profile().points()));
}

void AvatarBlock::onResourceChange(ResourceEvent& event) {
    if (event.resourceType == PlayerResourceType::POINTS) {
        updatePoints();
        // Only a gain is animated. A loss changes the number and nothing else.
        if (event.resourceDelta > 0) {
            findSafe("uiTxtAvatarPoints").blubb();
        }
    }
}

void AvatarBlock::updateGuild() {
    const GuildManager& guild = GuildManager::instance();
    setVisible("uiImgCreateGuild", !guild.hasGuild());
    setPlainText("uiTxtGuild", guild.displayName());
    // Must follow the new text, since it is that text which has to fit.
    shortenToFit(findText("uiTxtGuild"));
    find<GuildLogo>("uiGameOverlayGuildLogo")->setGuildId(guild.guildId());
}

void AvatarBlock::updateNoob() {
    // The bar is touched only while the protection lasts. Its factor is capped at 1, so 1.2 still
    // draws a bar that is exactly full.
    if (profile().isNoob()) {
        findSafe("uiNoobProgress").findSafe("uiImgProgress").setRelativeWidth(std::min(profile().noobFactor(), 1.0));
    }
    showRow("uiNoobBlock", profile().isNoob());
}

void AvatarBlock::updateEndgameDisplay() {
    const StateManager& state = StateManager::instance();
    setVisible("uiTxtEndgameFactorTP", state.endgame());
    setText("uiTxtEndgameFactorTP", bonusText(state.pointsFactor()));
}

void AvatarBlock::updateItems() {
    for (const int slot : {0, 1}) {
        setItem(equippedItem(slot), slot);
    }
}

void AvatarBlock::setItem(int itemId, int slot) {
    // Any slot other than 0 maps to the second button, so the index can't leave the array.
    const std::string_view buttonName = SLOT_BUTTONS[slot == 0 ? 0 : 1];
    const Item* item = InventoryManager::instance().getItem(itemId);
    setImage(buttonName, item ? item->bg() : "bt_round_outline_small");
    XDisplayObject& button = findSafe(buttonName);
    // Without an item the icon is hidden and its old image left in place; the next item replaces
    // it.
    button.setVisible("uiImgPlugin", item != nullptr);
    if (item) {
        button.setImage("uiImgPlugin", item->icon());
    }
}

// A slot is offered only when there is something to show in it, or to put into it.
void AvatarBlock::updateItemSlots() {
    // With no slots in the profile, the visibility of buttons and row stays as it was.
    if (profile().slots().empty()) {
        return;
    }
    // Counts the inventory's items plus the one in the first slot. One item in stock and an empty
    // first slot give 1, so only the first button shows; one in stock and one equipped there give
    // 2, so both do.
    const int fillable = InventoryManager::instance().numPlayerItems() + (equippedItem(0) > 0 ? 1 : 0);
    const bool second = fillable > 1 || equippedItem(1) > 0;
    setVisible(SLOT_BUTTONS[0], fillable > 0);
    setVisible(SLOT_BUTTONS[1], second);
    showRow("uiPlayerPlugins", fillable > 0);
}

void AvatarBlock::onItemReceived(XEvent& event) {
    // An item that the inventory manager doesn't know is passed over without a notice.
    if (const Item* item = InventoryManager::instance().getItem(event.data.toInt())) {
        ShortInfo::info(item->name() + "\n" + item->bonusText(), item->icon());
    }
}

void AvatarBlock::openAvatar() {
    if (profile().registered()) {
        Root::addScreen(make<EditAvatar>());
    } else {
        Root::addScreen(make<Register>());
    }
}

// Members go straight to their guild. Others must pass the registration check first and then
// choose between founding and searching, which onFoundOrFind() carries out.
void AvatarBlock::openGuild() {
    if (GuildManager::instance().hasGuild()) {
        Root::addScreen(make<GuildCentral>());
    } else if (Register::checkRegistration()) {
        Root::addScreen(PopUp::createABPopUp("SID_CREATE_GUILD_TITLE", "SID_CREATE_GUILD_MESSAGE",
                                             "SID_CREATE_GUILD_BTN", "SID_SEARCH_GUILD_BTN",
                                             {this, &AvatarBlock::onFoundOrFind}, "bt_round_white_guildccreate"));
    }
}

void AvatarBlock::onFoundOrFind(int result) {
    if (result == PopUp::RESULT_A) {
        // This answer leads to founding; the other branch moves the camera home and opens the
        // colony's panel, or does nothing if the home colony isn't found.
        Root::addScreen(make<GuildCreate>());
    } else if (Colony* home = Colony::find(profile().homeColonyId())) {
        WorldScene::get().setCameraTarget(home->id());
        home->openSelector(); // Its panel lists the colony's guilds.
    }
}

void AvatarBlock::openItemScreen(XButton& button, int slot) {
    XScreen* screen = Root::addScreen(make<PlayerItemScreen>(&profile(), slot));
    registerXEventListener(screen, SCREEN_CLOSED, [this] { kill(mSlotMarker); });
    // Removes the marker of an earlier click before the new one is added, so that the reference
    // never moves on while an old marker stays behind.
    kill(mSlotMarker);
    mSlotMarker = button.addElement(*inlineLayout(R"(<image template="tSlotMarker"/>)"));
}

} // namespace quellan
