#pragma once

#include <GLES3/gl3.h>

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "platform/gpu/GpuContext.h"
#include "platform/gpu/gl/GlDrawState.h"
#include "platform/gpu/gl/GlVertexArray.h"
#include "platform/gpu/gl/GlslSource.h"

namespace quellan::platform {

class GlOverlay;
class GlProgram;
class GlSurface;
struct Overlay;

/// The OpenGL ES 3.0 back end. Everything, the back buffer included, is drawn upside down into framebuffer objects,
/// which makes GL's rows the engine's; showing a frame flips it once. It remembers what GL has bound by resource id,
/// since GL reuses its own names.
class GlContext final : public GpuContext {
public:
    GlContext(std::unique_ptr<GlSurface> surface, GpuDescription description);
    ~GlContext() override;

    void lose() override;
    void checkShader(ShaderKind kind, std::string_view source) override;
    GpuPixels readPixels(const GpuTexture& target) override;
    std::string takeError() override;
    void discardPixels(bool discard);

    // For its resources.
    void makeCurrent() const;
    void useProgram(const GlProgram& program);
    GLuint samplerFor(const SamplerState& state);

private:
    struct BoundSlot {
        std::uint64_t texture = 0;
        bool cube = false;
        GLuint sampler = 0;
    };

    std::unique_ptr<GpuBuffer> makeBuffer(int entries, int entryBytes, BufferUsage usage) override;
    std::unique_ptr<GpuTexture> makeTexture(const TextureLayout& layout) override;
    std::unique_ptr<GpuProgram> makeProgram(std::string_view vertexSource, std::string_view fragmentSource) override;
    void clearTarget(const GpuTexture& target, const std::array<float, 4>& color) override;
    void drawIndexed(const GpuTexture& target, GpuProgram& program, const GpuBuffer& indices, int firstIndex,
                     int count) override;
    void copyTarget(const GpuTexture& source, const GpuTexture& target) override;
    void show(const GpuTexture& backBuffer) override;

    void bindTarget(const GpuTexture& target);
    GlVertexArray& bindStreams(const GlProgram& program);
    void bindSlot(int slot, const GpuTexture* texture, GLuint sampler);
    void drawOverlayAlone();
    void compose(const GpuTexture& backBuffer);
    void drawOverlay(const Overlay& overlay);
    void copyToScreen(const GpuTexture& backBuffer);

    std::unique_ptr<GlSurface> mSurface;
    std::unique_ptr<GlOverlay> mOverlay;
    bool mKeepsCompressed = false;
    SamplerState::Mip mFastMip = SamplerState::Mip::NEAREST;
    GLfloat mMaxAnisotropy = 1;
    std::map<SamplerState, GLuint> mSamplers;

    /// For the draws that read no first stream.
    std::optional<GlVertexArray> mPlainArray;

    GlDrawState mDrawState;
    std::array<BoundSlot, SAMPLER_SLOTS> mBoundSlots{};
    std::uint64_t mBoundTarget = 0;
    std::uint64_t mBoundProgram = 0;
    /// By the id of the buffer that keeps it; 0 is `mPlainArray`, and nothing is GL's own.
    std::optional<std::uint64_t> mBoundArray;
};

} // namespace quellan::platform
