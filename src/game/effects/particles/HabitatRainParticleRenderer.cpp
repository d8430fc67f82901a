/*
 * Supplies `RainField` with starting points that leave a circle of radius 1 free.
 */
#include "game/effects/particles/HabitatRainParticleRenderer.h"

#include <cmath>

#include "game/effects/QuadBatch.h"
#include "game/world/WorldSettings.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

/// In radii of the dry circle around the dome.
constexpr double FIELD_WIDTH = 3;

V3D placeOutsideDome() {
    V3D seed{FIELD_WIDTH * randomCentred(), Utils::random(), FIELD_WIDTH * randomCentred()};
    // Draws x and z again until the point is outside. The square has an area of 9 and the circle
    // about 3.14, so some 65% pass at the first try.
    while (std::hypot(seed.x, seed.z) < 1) {
        seed.x = FIELD_WIDTH * randomCentred();
        seed.z = FIELD_WIDTH * randomCentred();
    }
    return seed;
}

} // namespace

void HabitatRainParticleRenderer::create() {
    createStreaks(Shader("game/effects/particles/rain.vert", {"AROUND_HABITAT"}), placeOutsideDome);
    onWorldUpdate();
}

bool HabitatRainParticleRenderer::adoptLook(const WorldSettings& look) {
    return look.rain();
}

} // namespace quellan
