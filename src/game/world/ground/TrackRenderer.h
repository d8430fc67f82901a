#pragma once

#include "game/world/ground/RibbonRenderer.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The tracks that lie outside the player's network: bare paths.
class TrackRenderer : public RibbonRenderer, public Singleton<TrackRenderer> {
public:
    void draw() override;

protected:
    void create() override { createPool(PATH_TEXTURE); }
};

} // namespace quellan
