#pragma once

#include "game/world/ZoomMap.h"

namespace quellan {

/// Connects the world model to the pools of the zoomed-out map for as long as it lives. Adding a mark makes its pool
/// if need be; taking one away does not.
class ZoomPools : public ZoomMap {
public:
    int free(BillboardPool pool) override;
    void setBillboard(BillboardPool pool, int slot, const V3D& anchor, const Billboard& billboard) override;
    void removeBillboard(BillboardPool pool, int slot) override;

    void updateTrack(Track& track) override;
    void removeTrack(Track& track) override;

private:
    Hook<ZoomMap> mHook{*this};
};

} // namespace quellan
