#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

#include "system/UI/rendering/UIVertex.h"
#include "system/gfx/Renderer.h"

namespace quellan {

class BaseTexture;

/// The quads of one element for one texture, drawn in one call with the transform, colour and alpha in force. Its
/// element owns it. GPU resources are made at the first draw, so elements that are never seen cost none.
class XUIRenderer : public Renderer {
public:
    static constexpr int STRIDE = sizeof(UIVertex) / sizeof(float);

    explicit XUIRenderer(BaseTexture* texture = nullptr);

    BaseTexture* texture() const { return mTexture0; }
    void setTexture(BaseTexture* texture);
    /// The renderer to use for the texture: this one, or an empty one of its class, for which this one is disposed.
    virtual Ref<XUIRenderer> replace(BaseTexture* texture);
    /// Whether both draw from the same GPU texture.
    bool match(const XUIRenderer* other) const;

    // Writing a quad raises the count of drawn quads to cover it. Colours are 0xRRGGBB.
    void setQuadData(int index, double left, double top, double right, double bottom, double texLeft, double texTop,
                     double texRight, double texBottom, std::uint32_t color, double alpha);
    void setQuad(int index, const Rectangle& area, const Rectangle& texCords, std::uint32_t color, double alpha,
                 double texScaleX = 1, double texScaleY = 1);
    void setQuadCorners(int index, const UIQuad& corners);
    /// Sets the count of drawn quads.
    void setMaxQuadIndex(int count);
    void reserveQuads(std::size_t count) { mQuads.reserve(count); }
    /// Shows with the next upload.
    void hideQuad(int index);
    std::span<const UIQuad> quads() const { return mQuads; }

    void invalidateVB() { mInvalidateVB = true; }
    void updateVB();
    void draw() override;

protected:
    static constexpr const char* VERTEX_SHADER = "system/UI/rendering/ui.vert";

    void onDispose() override;

    /// Asked again whenever the colour matrix begins or ceases to change something.
    virtual Ref<Program> getProgram() const;
    virtual Ref<XUIRenderer> makeSibling(BaseTexture* texture) const;
    virtual void applyProgram();
    /// What ui.vert and the colour matrix of ui.frag read.
    static void uploadConstants();

private:
    bool isClippedAway() const;
    void measure();

    Ref<BaseTexture> mTexture0;
    std::vector<UIQuad> mQuads;
    Rectangle mExtent; ///< of all quads, valid unless `mExtentStale`
    bool mExtentStale = false;
    bool mInvalidateVB = false;
    /// The colour matrix changes something. Few elements have that, and the multiplication is dear at each pixel.
    bool mRecolored = false;
};

} // namespace quellan
