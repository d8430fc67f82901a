#pragma once

#include "game/effects/particles/RainField.h"

namespace quellan {

/// The rain over the map, in a box that travels with the camera. It fades with the terrain.
class RainParticleRenderer : public RainField {
protected:
    void create() override;
    bool adoptLook(const WorldSettings& look) override;
    void drawActive() override;
};

} // namespace quellan
