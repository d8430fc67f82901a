#pragma once

#include <cstdint>
#include <string_view>

#include "support/Geometry.h"
#include "support/Hook.h"

namespace quellan {

class Track;
struct V3D;

enum class BillboardPool { GROUND, LOCATION, TRANSPORTER };

/// A mark on the zoomed-out map.
struct Billboard {
    static constexpr std::uint32_t UNTINTED = 0xFFFFFFFF;

    /// A frame of the interface atlas.
    std::string_view sprite;
    /// From the anchor on screen; a positive y lies below it.
    Point offset;
    double width = 1;
    double height = width;
    /// 0xAARRGGBB.
    std::uint32_t color = UNTINTED;
};

/// What the world model asks of the zoomed-out map: billboards for its entities and a line for each shown track.
class ZoomMap {
public:
    static constexpr int NO_SLOT = -1;

    static ZoomMap& get() { return Hook<ZoomMap>::get(); }
    virtual ~ZoomMap() = default;

    /// Takes a slot from the pool. Slots 0 to 9 are never handed out: they are fixed, and anyone may write them.
    virtual int free(BillboardPool) { return NO_SLOT; }
    virtual void setBillboard(BillboardPool, int /*slot*/, const V3D& /*anchor*/, const Billboard&) {}
    /// Clears a slot that `free` handed out and gives it back.
    virtual void removeBillboard(BillboardPool, int /*slot*/) {}

    /// Adds the track's line, or refreshes it.
    virtual void updateTrack(Track&) {}
    virtual void removeTrack(Track&) {}
};

} // namespace quellan
