#include "system/gfx/pass/QuadRenderer.h"

#include "system/gfx/Pass.h"

namespace quellan {
namespace {

constexpr int STRIDE = 5;
/// x, y, z, u, v: the top of the target shows the texture's top row.
constexpr float CORNERS[][STRIDE] = {{1, 1, 0, 1, 0}, {-1, 1, 0, 0, 0}, {-1, -1, 0, 0, 1}, {1, -1, 0, 1, 1}};

} // namespace

QuadRenderer::QuadRenderer(Blend source, Blend destination) : mSrcBlend(source), mDstBlend(destination) {}

QuadRenderer::~QuadRenderer() = default;

void QuadRenderer::create() {
    mVertexBuffer = make<VertexBuffer>(4, STRIDE);
    mVertexBuffer->write(0, CORNERS);
    mIndexBuffer = IndexBuffers::getIB(IndexBuffers::INDICES_PER_QUAD);
    mProgram = Programs::get(VERTEX_SHADER, "system/gfx/pass/quad.frag");
}

void QuadRenderer::setTex(BaseTexture* texture, int slot) {
    mTextures.at(slot) = texture;
    drawWith(texture);
}

BaseTexture* QuadRenderer::tex(int slot) const {
    return mTextures.at(slot).get();
}

void QuadRenderer::render() {
    if (tex() != nullptr && visible()) {
        setFragmentConstants(0, alpha());
        drawQuad();
    }
}

void QuadRenderer::drawQuad() {
    GpuContext& gpu = gpuContext();
    gpu.setDepthTest(false, Compare::ALWAYS);
    gpu.setCulling(Cull::NONE);
    gpu.setBlendFactors(mSrcBlend, mDstBlend);
    mVertexBuffer->bindStreams({3, 2});
    setVertexConstantM3D(0, mTransform);
    mProgram->apply(tex(0), tex(1), tex(2), tex(3));
    mIndexBuffer->drawTriangles(0, 2);
    gpu.setDepthTest(true, Compare::LESS);
}

} // namespace quellan
