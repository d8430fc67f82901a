#include "platform/gpu/gl/GlOverlay.h"

#include <memory>
#include <string_view>

#include "platform/gpu/gl/GlTexture.h"
#include "platform/window/Overlay.h"

namespace quellan::platform {
namespace {

constexpr std::string_view VERTEX_SHADER = R"(
out vec2 uv;
void main() {
    uv = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0;
    gl_Position = vec4(uv.x * 2.0 - 1.0, 1.0 - uv.y * 2.0, 0.0, 1.0);
}
)";

/// The overlay is RGBA in a BGRA texture.
constexpr std::string_view FRAGMENT_SHADER = R"(
layout(slot = 0) uniform sampler<2d,nearest,clamp> overlay;
in vec2 uv;
void main() {
    fragColor = texture(overlay, uv).bgra;
}
)";

} // namespace

GlOverlay::GlOverlay(GlContext& context) : mContext(context), mProgram(context, VERTEX_SHADER, FRAGMENT_SHADER) {}

GlOverlay::~GlOverlay() = default;

const GlTexture& GlOverlay::texture(const Overlay& overlay) {
    const bool fits =
        mTexture && mTexture->layout().width == overlay.width && mTexture->layout().height == overlay.height;
    if (!fits) {
        mTexture = std::make_unique<GlTexture>(mContext,
                                               TextureLayout{.width = overlay.width, .height = overlay.height}, false);
    }
    if (!fits || mRevision != overlay.revision) {
        mTexture->upload(0, 0, overlay.pixels);
        mRevision = overlay.revision;
    }
    return *mTexture;
}

} // namespace quellan::platform
