/*
 * Builds a ring of separate dashes once, as quads on a circle of radius 1, and leaves size and
 * motion to a matrix in each draw(). The vertices therefore never change; only the time and the
 * screen's aspect ratio do.
 */
#include "screens/radar/CircleRenderer.h"

#include <cmath>
#include <numbers>
#include <vector>

#include "system/gfx/Pass.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/load/LoadingManager.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr int DASHES = 128;
/// The share of its sector that a dash covers.
constexpr double DASH_LENGTH = 0.8;
constexpr double INNER_RADIUS = 0.92;
// A full turn of 360 degrees takes 360000 ms, six minutes.
constexpr double DEGREES_PER_MS = 0.001;

// The 3 and 2 in bindStreams() follow this order of fields and have to change with it.
struct RingVertex {
    float x, y, z;
    float across, along;
};

// Angle 0 is at the top and grows clockwise. Dash 32 of 128 starts at 90 degrees, so its outer
// corner is (1, 0), and ends at 32.8 sectors, 92.25 degrees.
RingVertex cornerOf(int dash, float across, float along) {
    const double angle = (dash + along * DASH_LENGTH) * 2 * std::numbers::pi / DASHES;
    const double radius = Utils::fLerp(1, INNER_RADIUS, across);
    return {static_cast<float>(radius * std::sin(angle)), static_cast<float>(radius * std::cos(angle)), 0, across,
            along};
}

} // namespace

// RadarObject measures against these radii too, so markers and ring change together.
Point CircleRenderer::radii() {
    return {1 / RenderManager::instance().aspectRatio(), 0.5};
}

void CircleRenderer::setUp() {
    XUIRenderer::setUp();
    std::vector<RingVertex> corners;
    for (int dash = 0; dash < DASHES; ++dash) {
        corners.insert(corners.end(),
                       {cornerOf(dash, 0, 0), cornerOf(dash, 1, 0), cornerOf(dash, 1, 1), cornerOf(dash, 0, 1)});
    }
    mVertexBuffer = make<VertexBuffer>(static_cast<int>(corners.size()), sizeof(RingVertex) / sizeof(float));
    mVertexBuffer->write(0, corners);
    mIndexBuffer = IndexBuffers::getIB(DASHES * IndexBuffers::INDICES_PER_QUAD);
    mProgram = Programs::get("screens/radar/ring.vert", "screens/radar/ring.frag");
    setTexture(LoadingManager::instance().getTexture("bitmap/blue_box.png"));
}

void CircleRenderer::draw() {
    if (!texture() || !texture()->ready()) {
        return;
    }
    const M3D turn = M3D::createRotationMatrix(V3D::INV_Z_AXIS, Utils::timer() * DEGREES_PER_MS);
    setVertexConstantM3D(0, turn * M3D::createScaleMatrix(radii().x, radii().y, 1));
    mVertexBuffer->bindStreams({3, 2});
    gpuContext().setBlendFactors(Blend::ONE, Blend::ONE);
    mProgram->apply(texture());
    mIndexBuffer->drawTriangles(0, 2 * DASHES);
    // Puts normal blending back after the additive ring, for whatever is drawn next.
    gpuContext().setBlendFactors(Blend::SOURCE_ALPHA, Blend::ONE_MINUS_SOURCE_ALPHA);
}

} // namespace quellan
