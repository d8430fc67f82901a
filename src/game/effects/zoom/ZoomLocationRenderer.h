#pragma once

#include "game/effects/zoom/BillboardRenderer.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The icons and goods of the locations on the zoomed-out map.
class ZoomLocationRenderer : public BillboardRenderer, public Singleton<ZoomLocationRenderer> {
public:
    ZoomLocationRenderer() : BillboardRenderer("spritesheets/ui/library.atlas") {}
};

} // namespace quellan
