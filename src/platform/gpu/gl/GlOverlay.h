#pragma once

#include <GLES3/gl3.h>

#include <cstdint>
#include <memory>

#include "platform/gpu/gl/GlProgram.h"

namespace quellan::platform {

class GlTexture;
struct Overlay;

/// What it takes to draw the overlay of the window: its pixels as a texture, and a program that shows them.
class GlOverlay {
public:
    explicit GlOverlay(GlContext& context);
    ~GlOverlay();

    /// The texture with the overlay's pixels, uploaded again only when they have changed.
    const GlTexture& texture(const Overlay& overlay);
    /// Covers the viewport with one triangle, and reads no vertex stream.
    GlProgram& program() { return mProgram; }

private:
    GlContext& mContext;
    GlProgram mProgram;
    std::unique_ptr<GlTexture> mTexture;
    std::uint64_t mRevision = 0;
};

} // namespace quellan::platform
