/*
 * Draws a player's avatar from the card that VCardManager caches, and edits that card. setPlayerId
 * clears and hides the element, then applyCard fills it, at once if the card is cached, or later
 * through onCardUpdate. Slots without a record get a look drawn from the player id before
 * updateDisplay reads them. Edits pass through storePart into the card and need an updateDisplay
 * to show, whereas setMale changes a member and redraws by itself. Saving sends both.
 */
#include "screens/player/Avatar.h"

#include "game/manager/VCardManager.h"
#include "game/manager/VCardPlayerData.h"
#include "game/profile/ProfileManager.h"
#include "screens/guild/GuildLogo.h"
#include "support/Numbered.h"
#include "system/UI/XImage.h"
#include "system/math/Random.h"
#include "system/network/NetRequest.h"
#include "system/network/ServerManager.h"
#include "system/utils/Utils.h"

#include <fmt/core.h>

#include <cstdint>
#include <utility>
#include <vector>

namespace quellan {

namespace {

constexpr std::uint32_t WHITE = 0xFFFFFF;
constexpr Avatar::Colors UNTINTED{WHITE, WHITE, WHITE};

// The shortest pause; scheduleBlink adds a random share of the same length, up to about 4000 ms in
// all.
constexpr double BLINK_PAUSE_MS = 2000;
constexpr std::uint32_t BLINK_MS = 100;

constexpr double SECONDS_UNTIL_INACTIVE = 3 * 24 * 3600;
// A little under the 1/3 that exactly one day gives, so the last-day tooltip holds until about
// 24.5 hours.
constexpr double PRESENCE_AFTER_A_DAY = 0.33;
constexpr std::uint32_t ONLINE_COLOR = 0x00FF00;

/// Grey at 0, and ever more yellow above.
std::uint32_t presenceColor(double presence) {
    const auto yellow = static_cast<std::uint32_t>(ceilToInt(Utils::fLerp(127, 255, presence)));
    const auto blue = static_cast<std::uint32_t>(ceilToInt(Utils::fLerp(127, 0, presence)));
    return yellow << 16 | yellow << 8 | blue;
}

} // namespace

void Avatar::applyOnlineState(XDisplayObject* image, bool online, double lastOnline) {
    if (!image) {
        return;
    }
    if (online) {
        image->setColor(ONLINE_COLOR);
        image->setTooltip("SID_ONLINE");
        return;
    }
    // Runs from 0.5 for just now down to 0 at three days and beyond. Two days ago is -172800, so
    // 0.5 * (1 - 2/3) is about 0.17: above 0 but not above 0.33, hence the three-day tooltip.
    const double presence = 0.5 * Utils::fSat(1 + lastOnline / SECONDS_UNTIL_INACTIVE);
    image->setColor(presenceColor(presence));
    if (presence > PRESENCE_AFTER_A_DAY) {
        image->setTooltip("SID_ONLINE_LAST_DAY");
    } else {
        image->setTooltip(presence > 0 ? "SID_ONLINE_LAST_3_DAYS" : "SID_ONLINE_INACTIVE");
    }
}

void Avatar::setPlayerId(int id) {
    mPlayerId = id;
    // Dropped before bindGuildLogo, which then binds the emblem to 0 rather than to the last
    // player's guild.
    mCard = nullptr;
    scheduleBlink();
    bindGuildLogo();
    setVisible(false);
    if (id <= 0) {
        return;
    }
    // Also when the card is there, since it may be fetched anew.
    registerXEventListener(VCardManager::instance(), VCardManager::PLAYER_UPDATE, &Avatar::onCardUpdate);
    if (VCardPlayerData* card = VCardManager::instance().getPlayerData(id)) {
        applyCard(*card);
    }
}

void Avatar::onCardUpdate(XEvent& event) {
    if (event.data.toInt() != mPlayerId) {
        return;
    }
    if (VCardPlayerData* card = VCardManager::instance().getPlayerData(mPlayerId)) {
        applyCard(*card);
    }
}

void Avatar::applyCard(VCardPlayerData& card) {
    mCard = &card;
    mPlayerName = card.name();
    mGuildId = card.guildId();
    mIsMale = card.isMale();
    applyOnlineState(find("uiImgOnline"), card.online(), card.lastOnline());
    fillMissingParts();
    updateDisplay();
    setVisible(true);
    bindGuildLogo();
    // Last, so that listeners find the card, the name and the finished picture in place.
    dispatchSimpleXEvent(PLAYER_DATA_EVENT, this);
}

/// Every client has to arrive at the same look, so the order of the draws must never change.
void Avatar::fillMissingParts() {
    Random random(mPlayerId);
    Colors colors;
    // Drawn ahead of the loop whichever slots are missing, so that the item draws start at the
    // same place in the sequence.
    for (std::uint32_t& color : colors) {
        color = static_cast<std::uint32_t>(random.randomInt());
    }
    for (int slot = 0; slot < AvatarItems::NUM_SLOTS; ++slot) {
        if (!mCard->avatar()[slot].isObject()) {
            const int id = random.randomInt() % (AvatarItems::instance().highest(slot) + 1);
            storePart(slot, {id, slot == AvatarItems::HEAD ? UNTINTED : colors});
            mIsMale = random.randomInt() % 2 == 0;
        }
    }
}

void Avatar::bindGuildLogo() {
    auto* logo = find<GuildLogo>("uiAvatarGuildLogo");
    registerXEventListener(logo, GuildLogo::DATA_EVENT, &Avatar::onGuildData);
    logo->setGuildId(mCard && mShowGuildLogo ? mGuildId : 0);
}

void Avatar::onGuildData(XEvent& event) {
    dispatchSimpleXEvent(GUILD_DATA_EVENT, event.subject);
}

void Avatar::setShowGuildLogo(bool show) {
    mShowGuildLogo = show;
    bindGuildLogo();
}

Value Avatar::avatarData() const {
    return mCard ? mCard->avatar() : Value();
}

void Avatar::setMale(bool male) {
    if (std::exchange(mIsMale, male) != male) {
        updateDisplay();
    }
}

Avatar::Part Avatar::getItem(int slot) const {
    const Value record = avatarData()[slot];
    const Value& colors = record["colors"];
    return {record["id"].toInt(), {colors[0].toUint(), colors[1].toUint(), colors[2].toUint()}};
}

void Avatar::storePart(int slot, const Part& part) {
    if (!mCard) {
        return;
    }
    // The list is rebuilt whole from the card's records with one replaced, so the other slots keep
    // theirs. A slot outside 0 to 4 makes at() throw.
    std::vector<Value> records;
    records.reserve(AvatarItems::NUM_SLOTS);
    for (int index = 0; index < AvatarItems::NUM_SLOTS; ++index) {
        records.push_back(mCard->avatar()[index]);
    }
    records.at(slot) = {{"id", part.id}, {"colors", Value::arrayOf(part.colors)}};
    mCard->setAvatar(Value::array(std::move(records)));
}

void Avatar::setItem(int slot, int id) {
    storePart(slot, {id, getItemColors(slot)});
}

void Avatar::changeItem(int slot, int step) {
    const int highest = AvatarItems::instance().highest(slot);
    // Summed as a double, so a large id from a card cannot overflow. With highest 7, a step of 1
    // from 7 gives 8 and wraps to 0, and a step of -1 from 0 wraps to 7.
    const double id = static_cast<double>(getItem(slot).id) + step;
    if (id < 0) {
        setItem(slot, highest);
    } else {
        setItem(slot, id > highest ? 0 : toInt(id));
    }
}

void Avatar::changeItemColor(int slot, int colorIndex, std::uint32_t color) {
    Part part = getItem(slot);
    part.colors.at(colorIndex) = color;
    storePart(slot, part);
}

void Avatar::randomize() {
    const AvatarItems& items = AvatarItems::instance();
    for (int slot = AvatarItems::MOUTH; slot < AvatarItems::NUM_SLOTS; ++slot) {
        // A slot without sprites has lowest 2 and highest 0, so -1 choices, and takes 0. With ids
        // 1 to 5 there are 5 choices, and a draw of 0.4 gives 1 + 2 = 3.
        const int choices = items.highest(slot) - items.lowest(slot) + 1;
        setItem(slot, choices > 0 ? items.lowest(slot) + toInt(Utils::random() * choices) : 0);
    }
}

void Avatar::randomizeColors() {
    Colors colors;
    for (std::uint32_t& color : colors) {
        color = toUint(Utils::random() * WHITE);
    }
    // One set of colours goes to all the items; the ids stay, and the head keeps its plain white.
    for (int slot = 0; slot < AvatarItems::NUM_SLOTS; ++slot) {
        storePart(slot, {getItem(slot).id, slot == AvatarItems::HEAD ? UNTINTED : colors});
    }
}

/// The ids come from other players, so they may name what this client has no sprite for.
void Avatar::updateDisplay() {
    if (!mCard) {
        return;
    }
    const AvatarItems& items = AvatarItems::instance();
    for (int slot = AvatarItems::MOUTH; slot < AvatarItems::NUM_SLOTS; ++slot) {
        XImage& image = *findImage(numbered("uiImgSlot", slot));
        const Part part = getItem(slot);
        image.setRed(part.colors[0] & WHITE);
        image.setGreen(part.colors[1] & WHITE);
        image.setBlue(part.colors[2] & WHITE);
        image.setVisible(part.id >= items.lowest(slot) && part.id <= items.highest(slot));
        if (image.visible()) {
            image.setImage(AvatarItems::spriteName(slot, part.id));
        }
    }
    const int skin = Utils::iClamp(getItem(AvatarItems::HEAD).id, 0, AvatarItems::NUM_SKINS - 1);
    setImage("uiImgHead", fmt::format("Av{}{:02}", mIsMale ? 'M' : 'F', skin));
    setImage("uiImgAvatarEye", fmt::format("AvF{:02}_eyes", skin));
}

void Avatar::saveAvatar(const RequestCallback& onDone, IRequestHandler* requestHandler) {
    if (!mCard) {
        return;
    }
    // Bound to the card manager rather than to this avatar, so the card is asked for anew even if
    // the avatar is gone. A failure goes straight to onDone.
    const auto onSaved = [onDone](NetRequest& request) {
        VCardManager::instance().requestPlayerData({ProfileManager::instance().id()}); // Which all avatars follow.
        onDone(request);
    };
    ServerManager::instance().call("player/avatar", {{"isMale", mIsMale}, {"data", avatarData()}},
                                   {&VCardManager::instance(), onSaved}, onDone, {}, requestHandler);
}

void Avatar::scheduleBlink() {
    setVisible("uiImgAvatarEye", false);
    mLidTime = Utils::timer() + toUint(BLINK_PAUSE_MS * (1 + Utils::random()));
    mLidOpen = true;
}

void Avatar::update() {
    const std::int64_t now = Utils::timer();
    // The end of the blink is tested first, so a late frame that skipped all of it just plans the
    // next one. With mLidTime 13000, frames from 13001 to 13100 show the lid, and mLidOpen lets
    // only the first of them switch it on.
    if (now > mLidTime + BLINK_MS) {
        scheduleBlink();
    } else if (now > mLidTime && std::exchange(mLidOpen, false)) {
        setVisible("uiImgAvatarEye", true);
    }
    XDisplayObject::update();
}

} // namespace quellan
