#pragma once

#include "game/effects/particles/RainField.h"

namespace quellan {

/// The rain around the habitat: a fixed field that spares the dome. It follows the weather from the start.
class HabitatRainParticleRenderer : public RainField {
protected:
    void create() override;
    bool adoptLook(const WorldSettings& look) override;
    void drawActive() override { drawStreaks(1); }
};

} // namespace quellan
