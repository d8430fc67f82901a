/*
 * Gives the rows of the feed their common parts: setUp() finds the message field, writes the date
 * and hooks up the decline button, and derived classes then call the helpers for picture, title
 * and message. The message has two writers: showTranslated() leaves a VeskText in charge of the
 * field, while showMessage() writes finished text once. Both first kill the VeskText of an earlier
 * call, so that two never compete for the field. update() enlarges the row when the text outgrows
 * it.
 */
#include "screens/newsfeed/container/NewsFeedContainer.h"

#include <cstddef>
#include <ctime>
#include <string>
#include <string_view>

#include "enums/PlayerResourceType.h"
#include "game/plugins/InventoryManager.h"
#include "platform/Clock.h"
#include "screens/Root.h"
#include "screens/TextFitting.h"
#include "screens/guild/GuildLogo.h"
#include "screens/player/Avatar.h"
#include "screens/player/PlayerInfo.h"
#include "screens/tools/VeskText.h"
#include "system/UI/XText.h"
#include "system/UI/XUIManager.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

/// More than the highest row can show.
constexpr std::size_t MAX_CHARACTERS = 2000;

// Money is formatted as currency and needs no name; the other resources get the number followed by
// their translated name. An unknown resource id gives an empty string.
std::string amountText(const Value& resource) {
    const double value = resource["value"].toNumber(0);
    const auto named = [&](std::string_view key) { return Loca::number(value) + " " + Loca::translate(key); };
    switch (PlayerResourceType{resource["id"].toInt()}) {
        case PlayerResourceType::MONEY:
            return Loca::currency(value);
        case PlayerResourceType::MTX:
            return named("SID_MTX");
        case PlayerResourceType::RESEARCH:
            return named("SID_RESEARCH_POINTS");
        case PlayerResourceType::POINTS:
            return named("SID_POINTS");
        case PlayerResourceType::LOTTERY_TICKETS:
            return named("SID_REWARD_FREE_CONTAINER");
    }
    return {};
}

} // namespace

NewsFeedContainer::NewsFeedContainer(XLibrary* context, News& news, std::string_view look)
    : XContainer(context, templateLayout(look)), mNews(&news) {}

NewsFeedContainer::~NewsFeedContainer() = default;

void NewsFeedContainer::setUp() {
    XContainer::setUp();
    mTxtMessage = findText("uiTxtMessage");
    // The news's time is added to the present, so it counts in seconds relative to now: -3600 is
    // an hour ago. The clock's milliseconds are divided by 1000 first to match.
    const auto sent = static_cast<std::time_t>(platform::Clock::current().epochMilliseconds() / 1000) + mNews->time();
    setPlainText("uiTxtDate", Loca::dateByDate(sent) + " " + Loca::timeByDate(sent));
    onClick("uiBtDecline", [this] { dispose(); });
}

Avatar* NewsFeedContainer::avatar() const {
    return find<Avatar>("uiAvatar");
}

void NewsFeedContainer::update() {
    XContainer::update();
    // Checked on every update because the text can change after setUp(), when names arrive. A row
    // that has reached TARGET_HEIGHT grows no further, even if its text still does not fit.
    if (mTxtMessage && mTxtMessage->getTextHeight() > mTxtMessage->bounds().height &&
        height() < XUIManager::TARGET_HEIGHT) {
        growToFit(*this, mTxtMessage);
        // The row's height has just changed, so its place in the list has to be worked out again.
        invalidateRow();
    }
}

void NewsFeedContainer::showTranslated(std::string_view textOrKey) {
    kill(mMessageText);
    // The cut applies to the text before its placeholders are filled, so the values put in can
    // make the message longer than the limit.
    mMessageText =
        registerObject(make<VeskText>(substring(textOrKey, 0, MAX_CHARACTERS), mNews->vars().values(), mTxtMessage));
}

void NewsFeedContainer::showMessage(std::string_view text) {
    // A VeskText left alive could still write to the field and overwrite this message.
    kill(mMessageText);
    setPlainText("uiTxtMessage", substring(text, 0, MAX_CHARACTERS));
}

void NewsFeedContainer::showAvatar(int playerId) {
    // Layouts without an avatar are allowed, so derived classes can call this for any look.
    if (Avatar* picture = avatar()) {
        picture->setPlayerId(playerId);
    }
}

void NewsFeedContainer::linkToPlayer(int playerId) {
    showAvatar(playerId);
    // The id is captured by value, so the handler does not depend on the news.
    onClick("uiBtNews", [playerId] { Root::addScreen(make<PlayerInfo>(playerId)); });
}

void NewsFeedContainer::showEmblem(int guildId) {
    if (auto* logo = find<GuildLogo>("uiGuildLogo")) {
        logo->setGuildId(guildId);
    }
}

// Expects the first parameter to be an item id, or else a record with a resource. Without an
// inventory entry the message names the amount, set between parameters 1 and 2. An entry that is
// not a consumable leaves the present message as it is.
void NewsFeedContainer::showOtherGift() {
    const Value& vars = mNews->vars();
    const Value& entry = InventoryManager::instance().getEntry(idAt(0));
    if (!entry.isSet()) {
        showMessage(
            translate("SID_MESSAGE_GIFT_TEXT", {vars[1].toText(), amountText(vars[0]["resource"]), vars[2].toText()}));
    } else if (ItemType{entry["itemType"].toInt()} == ItemType::CONSUMABLE) {
        // The key ends in the entry's name, or in its id if it has none: an id of 12 gives
        // SID_INGAME_SHOP_PACKAGE_NAME12.
        showMessage(translate("SID_INGAME_SHOP_PACKAGE_NAME" + entry[entry.has("name") ? "name" : "id"].toText()));
    }
}

} // namespace quellan
