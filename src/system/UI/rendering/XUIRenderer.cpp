#include "system/UI/rendering/XUIRenderer.h"

#include <algorithm>
#include <bit>
#include <cstdint>
#include <iterator>
#include <optional>

#include "support/Numbers.h"
#include "system/UI/XUIManager.h"
#include "system/gfx/Pass.h"

namespace quellan {

namespace {

constexpr int CORNERS = 4;
constexpr int MAX_QUADS = IndexBuffer::MAX_VERTICES / CORNERS;
/// Nearly all renderers share the index buffer of this size.
constexpr int FEWEST_INDEXED_QUADS = 128;

constexpr int VIEW_REGISTER = 1;
constexpr int TINT_REGISTER = 2;
constexpr int WORLD_REGISTER = 4;
constexpr int COLOR_MATRIX_REGISTER = 0;

} // namespace

XUIRenderer::XUIRenderer(BaseTexture* texture) : mTexture0(texture) {}

void XUIRenderer::setTexture(BaseTexture* texture) {
    mTexture0 = texture;
}

Ref<XUIRenderer> XUIRenderer::replace(BaseTexture* newTexture) {
    if (newTexture == texture()) {
        return this;
    }
    dispose();
    return makeSibling(newTexture);
}

bool XUIRenderer::match(const XUIRenderer* other) const {
    return other && mTexture0 && other->mTexture0 && mTexture0->gpuTexture() == other->mTexture0->gpuTexture();
}

void XUIRenderer::setQuadData(int index, double left, double top, double right, double bottom, double texLeft,
                              double texTop, double texRight, double texBottom, std::uint32_t color, double alpha) {
    const UIColor tint = UIColor::from(color, alpha);
    setQuadCorners(index, {UIVertex::at({left, top}, tint, {texLeft, texTop}),
                           UIVertex::at({right, top}, tint, {texRight, texTop}),
                           UIVertex::at({right, bottom}, tint, {texRight, texBottom}),
                           UIVertex::at({left, bottom}, tint, {texLeft, texBottom})});
}

void XUIRenderer::setQuad(int index, const Rectangle& area, const Rectangle& texCords, std::uint32_t color,
                          double alpha, double texScaleX, double texScaleY) {
    setQuadData(index, area.x, area.y, area.right(), area.bottom(), texCords.x * texScaleX, texCords.y * texScaleY,
                texCords.right() * texScaleX, texCords.bottom() * texScaleY, color, alpha);
}

void XUIRenderer::setQuadCorners(int index, const UIQuad& corners) {
    if (index < 0 || index >= MAX_QUADS) {
        return;
    }
    if (index < std::ssize(mQuads)) {
        mQuads[index] = corners;
    } else {
        mQuads.resize(index);
        mQuads.push_back(corners);
    }
    mInvalidateVB = mExtentStale = true;
}

void XUIRenderer::setMaxQuadIndex(int count) {
    mQuads.resize(std::clamp(count, 0, MAX_QUADS));
    mInvalidateVB = mExtentStale = true;
}

void XUIRenderer::hideQuad(int index) {
    if (index >= 0 && index < std::ssize(mQuads)) {
        mQuads[index] = {};
    }
}

void XUIRenderer::updateVB() {
    const int capacity = static_cast<int>(std::bit_ceil(mQuads.size()));
    if (!mVertexBuffer || mVertexBuffer->numEntries() < capacity * CORNERS) {
        kill(mVertexBuffer);
        mVertexBuffer = make<VertexBuffer>(capacity * CORNERS, STRIDE, BufferUsage::DYNAMIC);
        mIndexBuffer = IndexBuffers::getIB(std::max(capacity, FEWEST_INDEXED_QUADS) * IndexBuffers::INDICES_PER_QUAD);
    }
    mVertexBuffer->write(0, mQuads);
    mVertexBuffer->gpuVertexBuffer();
    mInvalidateVB = false;
}

void XUIRenderer::draw() {
    if (mQuads.empty() || !mTexture0 || !mTexture0->ready()) {
        return;
    }
    if (mExtentStale) {
        measure();
    }
    // Buffers are filled even for rows that are out of sight, so that scrolling to them allocates nothing.
    if (mInvalidateVB) {
        updateVB();
    }
    const bool recolored = RenderManager::instance().colorMatrix() != M3D::IDENTITY;
    if (!mProgram || recolored != mRecolored) {
        mRecolored = recolored;
        mProgram = getProgram();
    }
    if (isClippedAway()) {
        return;
    }
    mVertexBuffer->bindStreams({2, 4, 2});
    gpuContext().setBlendFactors(Blend::SOURCE_ALPHA, Blend::ONE_MINUS_SOURCE_ALPHA);
    applyProgram();
    uploadConstants();
    mIndexBuffer->drawTriangles(0, 2 * static_cast<int>(mQuads.size()));
}

void XUIRenderer::onDispose() {
    mTexture0 = nullptr;
    mQuads.clear();
    Renderer::onDispose();
}

Ref<Program> XUIRenderer::getProgram() const {
    constexpr const char* FRAGMENT_SHADER = "system/UI/rendering/ui.frag";
    return Programs::get(VERTEX_SHADER, mRecolored ? Shader(FRAGMENT_SHADER, {"RECOLORED"}) : FRAGMENT_SHADER);
}

Ref<XUIRenderer> XUIRenderer::makeSibling(BaseTexture* texture) const {
    return make<XUIRenderer>(texture);
}

void XUIRenderer::applyProgram() {
    mProgram->apply(mTexture0);
}

void XUIRenderer::uploadConstants() {
    RenderManager& manager = RenderManager::instance();
    setVertexConstants(VIEW_REGISTER, 1 / manager.view().width, 1 / manager.view().height,
                       XUIManager::instance().scale());
    setVertexConstants(TINT_REGISTER, 1, 1, 1, manager.getAlpha());
    setVertexConstantM3D(WORLD_REGISTER, manager.translationMatrix());
    setFragmentConstantM3D(COLOR_MATRIX_REGISTER, manager.colorMatrix());
}

// Most rows of a long list lie outside its scissor, and a draw call is the dearest thing that an element does.
bool XUIRenderer::isClippedAway() const {
    RenderManager& manager = RenderManager::instance();
    const std::optional<Rectangle>& scissor = manager.getScissorRectangle();
    if (!scissor) {
        return false;
    }
    const M3D& m = manager.translationMatrix();
    const double scale = XUIManager::instance().scale();
    const V3D centre = m.transformPoint({mExtent.centre().x, mExtent.centre().y, 0}) * scale;
    const double width = (std::abs(m.m11) * mExtent.width + std::abs(m.m21) * mExtent.height) * scale;
    const double height = (std::abs(m.m12) * mExtent.width + std::abs(m.m22) * mExtent.height) * scale;
    constexpr double SNAPPING = 1;
    return std::abs(centre.x - scissor->centre().x) > (width + scissor->width) / 2 + SNAPPING ||
           std::abs(centre.y - scissor->centre().y) > (height + scissor->height) / 2 + SNAPPING;
}

void XUIRenderer::measure() {
    Point low{INFINITE, INFINITE};
    Point high{-INFINITE, -INFINITE};
    for (const UIQuad& quad : mQuads) {
        for (const UIVertex& corner : quad) {
            low = {std::min<double>(low.x, corner.x), std::min<double>(low.y, corner.y)};
            high = {std::max<double>(high.x, corner.x), std::max<double>(high.y, corner.y)};
        }
    }
    mExtent = {low.x, low.y, high.x - low.x, high.y - low.y};
    mExtentStale = false;
}

} // namespace quellan
