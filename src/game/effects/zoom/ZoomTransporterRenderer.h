#pragma once

#include "game/effects/zoom/BillboardRenderer.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The icons of the transporters on the zoomed-out map.
class ZoomTransporterRenderer : public BillboardRenderer, public Singleton<ZoomTransporterRenderer> {
public:
    ZoomTransporterRenderer() : BillboardRenderer("spritesheets/ui/models.atlas") {}
};

} // namespace quellan
