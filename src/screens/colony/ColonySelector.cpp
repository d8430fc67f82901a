/*
 * Runs a colony's panel. Each data update refreshes the name, the connection buttons and the
 * growth, provided the entity still is a colony. The ranking list is filled in stages: openList()
 * empties it and sends a request, the answer goes into mPendingEntries, and update() turns one
 * entry into a row per call. mListKind ties these stages together, as it tells which answer is
 * wanted and which kind of row to make. The chat is created when opened and removed when closed.
 */
#include "screens/colony/ColonySelector.h"

#include <fmt/core.h>

#include <string>
#include <vector>

#include "game/Payment.h"
#include "game/chat/ChatManager.h"
#include "game/manager/StateManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/entities/Colony.h"
#include "screens/Root.h"
#include "screens/chat/Chat.h"
#include "screens/guild/container/GuildContainer.h"
#include "screens/location/EconomyDisplay.h"
#include "screens/location/Growth.h"
#include "screens/stats/PlayerRankingContainer.h"
#include "screens/transporter/BuyTransporter.h"
#include "support/GameRules.h"
#include "support/Numbered.h"
#include "system/UI/XButton.h"
#include "system/UI/XList.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr double CHAT_WIDTH = 460;
constexpr int LAST_LISTED_POSITION = 19;

} // namespace

Location* ColonySelector::location() const {
    return colony();
}

Colony* ColonySelector::colony() const {
    return as<Colony>(entity());
}

void ColonySelector::setUp() {
    LocationSelector::setUp();
    load("ColonySelector.xml");
    onClick("uiBtBuyTransporter", [this] { Root::addScreen(make<BuyTransporter>(entityId())); });
    onClick("uiBtHome", &ColonySelector::makeHome);
    onClick("uiBtColonists", [this] { openList(ListKind::PLAYERS); });
    onClick("uiBtGuilds", [this] { openList(ListKind::GUILDS); });
    onClick("uiBtChat", &ColonySelector::openChat);
    onClick("uiBtCloseChat", &ColonySelector::closeChat);
}

void ColonySelector::onDataUpdate() {
    // The show methods dereference colony() without a test of their own, so they depend on this
    // one. The base's update below runs either way.
    if (const Colony* shown = colony()) {
        setText("uiTxtColonists", Loca::translate("SID_COLONY_COLONISTS", {shown->activePlayers()}));
        showName();
        showConnection();
        showGrowth();
    }
    LocationSelector::onDataUpdate();
}

void ColonySelector::showName() {
    const Colony& shown = *colony();
    // In the last era, colonies have no highest level.
    const std::string level = StateManager::instance().phase() == LAST_ERA
                                  ? levelText(shown.level())
                                  : Loca::translate("SID_LEVEL_OF_LEVEL_SHORT", {shown.level(), shown.maxLevel()});
    XDisplayObject& nameBlock = findSafe("uiNameBlock");
    nameBlock.setText("uiTxtType", shown.typeName() + " " + level);
    nameBlock.setText("uiTxtName", shown.name());
}

void ColonySelector::showConnection() {
    const bool connected = colony()->connected();
    const bool accessible = colony()->isAccessible();
    setVisible("uiBuyTransporter", connected);
    // A colony that is accessible but not connected offers the connection; once connected, it
    // offers the transporter shop instead.
    setVisible("uiConnect", accessible && !connected);
    setText("uiTxtUpperButton", connected ? "SID_BUY_TRANSPORTER" : accessible ? "SID_INSTALL_SENDER" : "");
    // Hidden for the colony that is the home already, which is why makeHome() calls this method
    // again after the payment.
    setVisible("uiHomeBlock", connected && entityId() != ProfileManager::instance().homeColonyId());
    setVisible("uiChat", accessible);
}

void ColonySelector::showGrowth() {
    const Growth growth(*colony(), "colony");
    XDisplayObject& block = findSafe("uiGrowth");
    showProgress(block, Utils::fSat(growth.progress()));
    // A colony of level 1 counts as having the experience of one level already.
    block.setText("uiTxtGrowthCurrent", Loca::number(growth.start + growth.xpPerLevel));
    // Shifted by one level like the current value, so that both share a scale: with a start of 0,
    // an end of 100 and 100 per level, the block shows 100 and 200.
    block.setText("uiTxtGrowthNext", Loca::number(growth.end + growth.xpPerLevel));
    block.setText("uiTxtCurrentGrowth", growth.text());
}

void ColonySelector::highlightGood(GoodType good) {
    const Colony& shown = *colony();
    // Visits the rows that are not chosen as well, since the one selected before has to lose its
    // highlight.
    for (XContainer* row : goodsList()->rows<XContainer>()) {
        const bool chosen = row->data().toInt() == enumValue(good);
        row->setVisible("uiSelection", chosen);
        if (!chosen) {
            continue;
        }
        // One details block serves the whole list: it is added to the chosen row's selection and
        // filled afresh.
        XDisplayObject& details = *row->findSafe("uiSelection").addChild(find("uiGoodData"));
        const int delta = shown.getStorageDelta(good);
        const std::string stock = Loca::translate(
            "SID_X_OF_Y_STRING", {Loca::amount(shown.getStorageValue(good)), Loca::amount(shown.capacity())});
        details.setVisible(true);
        details.setText("uiTxtSelectedGoodName", GoodUtils::getName(good));
        // Adds the plus sign by hand: a delta of 5 gets one, and so does 0, while a negative delta
        // is left to Loca::amount().
        details.setText("uiTxtSelectedGoodAmount",
                        fmt::format("{} ({}{})", stock, delta >= 0 ? "+" : "", Loca::amount(delta)));
        details.setText("uiTxtSelectedGoodInfo", shown.isPrimaryGood(good) ? "SID_PRIMARY" : "SID_SECONDARY");
        details.setImage("uiImgSelectedGoodType", GoodUtils::getGoodGroupIcon(good));
    }
}

void ColonySelector::makeHome(XButton& button) {
    // The answer may come after the panel is gone or shows something else. The id is therefore
    // copied and the panel held weakly, and colony() is tested because showConnection()
    // dereferences it. The new home is recorded in any case.
    sendPayment("player/home", {{"colonyId", entityId()}}, &button,
                [id = entityId(), panel = Weak<ColonySelector>(this)] {
                    ProfileManager::instance().setHomeColonyId(id);
                    if (panel && panel->colony()) {
                        panel->showConnection();
                    }
                });
}

void ColonySelector::openList(ListKind kind) {
    const bool players = kind == ListKind::PLAYERS;
    mListKind = kind;
    // Entries left from the other kind must go now that mListKind has changed, or addPendingRow()
    // would build the wrong rows from them.
    mPendingEntries.clear();
    findList("uiListRanking")->recycleContainer();
    enterState(STATE_LIST, "uiColonyList");
    findSafe("uiColonyList").setText("uiTxtMenu", players ? "SID_COLONY_PLAYER_LIST" : "SID_COLONY_GUILD_LIST");

    Value query{{"from", 0}, {"to", LAST_LISTED_POSITION}, {"filterColony", entityId()}};
    if (players) {
        query.set("friends", false).set("level", 0);
    }
    call(players ? "scores/list" : "scores/guilds", query, [this, kind](NetRequest& request) {
        // Drops a late answer for the kind no longer shown: if guilds are opened while the
        // players' request is running, kind is PLAYERS but mListKind is GUILDS.
        if (kind == mListKind) {
            const std::vector<Value> entries = withRanks(request.data()["scores"]);
            // Emptied again because two requests of the same kind can both be answered; rows from
            // the first would otherwise stay above those of the second.
            findList("uiListRanking")->recycleContainer();
            mPendingEntries.assign(entries.begin(), entries.end());
        }
    });
}

void ColonySelector::update() {
    // One row per call spreads the cost of building the list: ten entries take ten updates.
    if (!mPendingEntries.empty()) {
        addPendingRow();
    }
    LocationSelector::update();
}

void ColonySelector::addPendingRow() {
    XList* list = findList("uiListRanking");
    if (mListKind == ListKind::PLAYERS) {
        list->addContainer(PlayerRankingContainer::create(this, mPendingEntries.front()));
    } else {
        list->addContainer(GuildContainer::create(this, mPendingEntries.front()));
    }
    mPendingEntries.pop_front();
}

void ColonySelector::onScreenTransititonFinished() {
    // Decided by the state reached, so the list's block is hidden at the end of a transition that
    // leaves STATE_LIST.
    setVisible("uiColonyList", screenState() == STATE_LIST);
    LocationSelector::onScreenTransititonFinished();
}

void ColonySelector::openChat() {
    // Removes a chat that is already open, so a second tap replaces it instead of adding another.
    // It also hides the block, so showing it has to come after.
    closeChat();
    setVisible("uiCityChat", true);
    ChatChannel& channel = ChatManager::instance().getChannel(numbered("colony_", entityId()));
    findSafe("uiChatContainer").addChild(make<Chat>(this, &channel, CHAT_WIDTH));
}

void ColonySelector::closeChat() {
    setVisible("uiCityChat", false);
    findSafe("uiChatContainer").removeChildren();
}

} // namespace quellan
