#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "screens/player/AvatarItems.h"
#include "system/UI/XDisplayObject.h"

namespace quellan {

class VCardPlayerData;

/// The element of the tag "avatar" (template "tAvatar"): a player's head and four tinted items, with the online bar
/// and the guild emblem. It is hidden until the card of its player has arrived. Edits go into the cached card, and
/// show with the next `updateDisplay`; without a card they do nothing.
class Avatar : public XDisplayObject {
public:
    /// A card has been applied, possibly within `setPlayerId`. The subject is the avatar.
    static constexpr EventType PLAYER_DATA_EVENT = "playerDataEvent";
    /// The emblem has got its guild's data. The subject is the emblem.
    static constexpr EventType GUILD_DATA_EVENT = "guildDataEvent";

    using Colors = std::array<std::uint32_t, 3>;

    struct Part {
        int id = 0;
        Colors colors{};
    };

    using XDisplayObject::XDisplayObject;

    /// Finds the items among the loaded sprites.
    static void init() { AvatarItems::instance().probe(); }
    /// Tints an online bar and gives it its tooltip. `lastOnline` is in seconds, negative for the past.
    static void applyOnlineState(XDisplayObject* image, bool online, double lastOnline);

    int playerId() const { return mPlayerId; }
    void setPlayerId(int id);
    void setShowOnlineState(bool show) { setVisible("uiImgSquareInterlace", show); }
    void setShowGuildLogo(bool show);

    bool hasCard() const { return mCard.get() != nullptr; }
    const std::string& playerName() const { return mPlayerName; }
    int guildId() const { return mGuildId; }
    /// The list of slot records; absent without a card.
    Value avatarData() const;
    bool male() const { return mIsMale; }
    void setMale(bool male);

    Part getItem(int slot) const;
    Colors getItemColors(int slot) const { return getItem(slot).colors; }
    void setItem(int slot, int id);
    /// Steps through the slot's ids, from the last round to 0.
    void changeItem(int slot, int step);
    void changeItemColor(int slot, int colorIndex, std::uint32_t color);
    void randomize();
    void randomizeColors();
    void updateDisplay();

    /// Saves the look as the own player's. The request outlives the avatar; the callback gets it either way.
    void saveAvatar(const RequestCallback& onDone = {}, IRequestHandler* requestHandler = nullptr);

    void update() override;

private:
    void onCardUpdate(XEvent& event);
    void applyCard(VCardPlayerData& card);
    void fillMissingParts();
    void bindGuildLogo();
    void onGuildData(XEvent& event);
    void storePart(int slot, const Part& part);
    void scheduleBlink();

    int mPlayerId = 0;
    int mGuildId = 0;
    std::string mPlayerName;
    bool mIsMale = true;
    std::int64_t mLidTime = 0; ///< when the next blink begins
    bool mLidOpen = true;
    bool mShowGuildLogo = true;
    Ref<VCardPlayerData> mCard;
};

} // namespace quellan
