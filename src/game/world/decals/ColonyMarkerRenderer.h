#pragma once

#include "game/world/decals/DecalRenderer.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The pool and the pass of all `ColonyMarkerSprite`s.
class ColonyMarkerRenderer : public DecalRenderer, public Singleton<ColonyMarkerRenderer> {
public:
    void draw() override;

protected:
    void create() override;
};

} // namespace quellan
