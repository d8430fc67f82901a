#pragma once

#include <cstddef>
#include <string_view>
#include <utility>

#include "system/UI/PooledRow.h"

namespace quellan {

class VCardPlayerData;

/// The list row of a player: name, guild, avatar, rank badge and online bar, all from the player's card. A tap opens
/// the player's profile. Rows with more to show derive as `PooledRow<Row, PlayerContainer>`, build their template on
/// "tPlayerContainer", and override `showEntry` or `showCard`.
class PlayerContainer : public XContainer {
public:
    static constexpr std::size_t NAME_LIMIT = 14;

    explicit PlayerContainer(XLibrary* context, LayoutRef tag = templateLayout("tPlayerContainer"))
        : XContainer(context, std::move(tag)) {}

    static Ref<PlayerContainer> create(XLibrary* context, const Value& entry);

    /// The drag payload that a chat turns into a link to the player.
    static Value playerLink(int playerId);

    /// Binds the row to the entry's "userId", or else its "playerId" or its "id".
    void setContainerData(const Value& entry);

    int playerId() const { return mPlayerId; }
    void setPlayerId(int id);

    void setBestRank(int rank);
    void setTextLimited(std::string_view element, std::string_view text, std::size_t limit = NAME_LIMIT);

    void onTouchAction(const XUITouchAction& action, bool notifyParent = true) override;

protected:
    /// Runs first, once for each use of the row.
    virtual void showEntry(const Value& /*entry*/) {}
    /// Runs when the card is there, and again when it is refreshed. An override calls the base.
    virtual void showCard(const VCardPlayerData& card);

private:
    void onPlayerData();
    void onGuildData(XEvent& event);

    int mPlayerId = 0;
};

} // namespace quellan
