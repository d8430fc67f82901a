#pragma once

#include <string_view>

#include "screens/overlay/SideBlock.h"

namespace quellan {

class RadarMap;

/// The block at the right edge, which shows one list at a time: the fleet, the licences, the watched fleets or the
/// radar.
class RightBlock : public SideBlock {
public:
    enum ListState { LIST_STATE_NONE, LIST_STATE_TRANSPORTER, LIST_STATE_LICENSE, LIST_STATE_WATCH, LIST_STATE_MAP };

    RightBlock();

    std::string_view className() const override { return "screens.overlay::RightBlock"; }

    ListState listState() const { return static_cast<ListState>(openTab()); }
    /// Opens the list; setting the one that is open closes the block.
    void setListState(ListState state) { toggleTab(state); }
    /// Null unless the radar is the open list.
    RadarMap* radarMap() const;

    /// Shows or hides a list's button.
    void enableOption(ListState list, bool enable = true) { showTab(list, enable); }
    void update() override;

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void updateFreeSlots();
    void updateWatchButton();
    void updateLicenseButton();
    void onViewAdded();
    void onViewRemoved();

    /// A fleet arrives one transporter at a time, and is counted once.
    bool mFleetChanged = false;
    Ref<XScreen> mWatchTransporterList; ///< stays while closed, so that it keeps its contents
};

} // namespace quellan
