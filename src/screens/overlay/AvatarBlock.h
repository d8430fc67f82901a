#pragma once

#include <string_view>

#include "system/UI/XScreen.h"
#include "system/clock/ClockManager.h"

namespace quellan {

struct ResourceEvent;

/// The player's card at the top left: avatar, rank and points, guild, plugin slots and newcomer protection. Its rows
/// close up when one of them is hidden.
class AvatarBlock : public XScreen, public ITickObject {
public:
    AvatarBlock() : XScreen(true) {}

    std::string_view className() const override { return "screens.overlay::AvatarBlock"; }

    void updateGuild();
    void updateNoob();
    void updateEndgameDisplay();
    /// An id that the catalogue lacks, such as 0, shows an empty slot.
    void setItem(int itemId, int slot);

    /// Stacks the visible rows.
    void rearrange();
    /// Asks for that in the next frame.
    void invalidateBlock() { mArrangementInvalid = true; }

    void update() override;
    void tick() override;

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void bindAvatar();
    void listen();
    void showRow(std::string_view name, bool shown);
    void updateName();
    void updateRegistration();
    void updateRanking();
    void updatePoints();
    void updateItems();
    void updateItemSlots();
    void onResourceChange(ResourceEvent& event);
    void onItemReceived(XEvent& event);

    void openAvatar();
    void openGuild();
    void onFoundOrFind(int result);
    void openItemScreen(XButton& button, int slot);

    bool mArrangementInvalid = true;
    int mTickCount = 0;
    Weak<XDisplayObject> mSlotMarker;
};

} // namespace quellan
