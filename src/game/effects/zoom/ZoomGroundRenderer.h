#pragma once

#include "game/effects/zoom/BillboardRenderer.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The pulsing rings under colonies on the zoomed-out map. They lie flat, and their sizes are in world units.
class ZoomGroundRenderer : public BillboardRenderer, public Singleton<ZoomGroundRenderer> {
protected:
    void create() override;
};

} // namespace quellan
