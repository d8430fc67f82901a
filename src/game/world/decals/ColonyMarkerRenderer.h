#pragma once

#include "game/world/decals/DecalRenderer.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The pool and the pass of all `ColonyMarkerSprite`s.
class ColonyMarkerRenderer : public DecalRenderer, public Singleton<ColonyMarkerRenderer> {
public:
    ColonyMarkerRenderer() : DecalRenderer("compress/colony_marker.atf") {}

    void draw() override { drawPool({1, 1, 1, 1}); }
};

} // namespace quellan
