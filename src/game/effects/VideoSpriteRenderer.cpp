/*
 * Blends a video frame over the scene on an upright square. `create` takes the texture from the
 * one `SharedVideo`, and `draw` sets the context's state itself, because `drawQuads` would weight
 * the picture by its alpha.
 */
#include "game/effects/VideoSpriteRenderer.h"

#include "game/effects/UnitSquare.h"
#include "system/debug/Console.h"
#include "system/gfx/Pass.h"
#include "system/gfx/texture/VideoTexture2D.h"

namespace quellan {
namespace {

constexpr Point HALF_SIZE{2, 1.5};
constexpr double LIFT = 4;

struct SharedVideo : BaseObject, Singleton<SharedVideo> {
    void setUp() override { texture = registerObject(make<VideoTexture2D>()); }

    Ref<VideoTexture2D> texture;
};

} // namespace

VideoSpriteRenderer::VideoSpriteRenderer(const V3D& position, double scale)
    : mScale(scale),
      mTransform(M3D::createScaleMatrix(HALF_SIZE.x, HALF_SIZE.y, 0).translate(position + V3D::Y_AXIS * LIFT)) {}

void VideoSpriteRenderer::create() {
    mVideo = SharedVideo::instance().texture;
    mProgram = Programs::get("game/effects/videoSprite.vert", "game/effects/videoSprite.frag");
}

void VideoSpriteRenderer::draw() {
    if (!mVideo->ready()) {
        return;
    }
    GpuContext& gpu = gpuContext();
    gpu.setDepthTest(false, Compare::LESS_EQUAL);
    gpu.setCulling(Cull::NONE);
    // Gives source + target * (1 - source): 0.5 over 0.5 makes 0.75. Black leaves the target as it
    // was, and colours from 0 to 1 cannot add up to more than 1.
    gpu.setBlendFactors(Blend::ONE, Blend::ONE_MINUS_SOURCE_COLOR);
    setVertexConstantM3D(0, RenderManager::instance().viewProjectionMatrix());
    setVertexConstantM3D(4, mTransform);
    setVertexConstants(8, mScale);
    mProgram->apply(mVideo);
    UnitSquare::instance().bind().drawTriangles();
    Console::add3DStats(2);
    gpu.setDepthTest(true, Compare::LESS_EQUAL);
}

} // namespace quellan
