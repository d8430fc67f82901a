#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "platform/gpu/GpuResources.h"

namespace quellan::platform {

/// What a context says about itself.
struct GpuDescription {
    std::string driverInfo;
    GpuProfile profile = GpuProfile::STANDARD;
    GpuRefusal refusal = GpuRefusal::NONE;
    int maxTextureSize = 4096;
};

/// In pixels, from the top left of the target.
struct ScissorBox {
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;

    bool operator==(const ScissorBox&) const = default;
};

/// The fixed-function state of a draw.
struct DrawState {
    bool depthWrite = true;
    Compare depthCompare = Compare::LESS;
    Cull cull = Cull::NONE;
    Blend sourceBlend = Blend::ONE;
    Blend destinationBlend = Blend::ZERO;
    std::array<bool, 4> colorMask{true, true, true, true};
    bool scissored = false;
    ScissorBox scissor;

    bool operator==(const DrawState&) const = default;
};

/// The GPU as the engine sees it: left-handed, clip depth 0..1, texture row 0 and scissor origin at the top,
/// clockwise front faces, straight alpha. The setters only record, so they cost next to nothing; a back end brings
/// the GPU up to date when something is drawn. A lost context accepts every call and does nothing.
///
/// This class is also the null back end: it checks and counts, and draws no pixels.
class GpuContext {
public:
    explicit GpuContext(GpuDescription description = {"Null"});
    GpuContext(const GpuContext&) = delete;
    GpuContext& operator=(const GpuContext&) = delete;
    virtual ~GpuContext();

    const GpuDescription& description() const { return mDescription; }
    const GpuCounters& counters() const { return mCounters; }
    bool isLost() const { return *mLost; }

    /// Gives up the context and everything in it, as a driver reset does.
    virtual void lose();

    std::unique_ptr<GpuBuffer> createVertexBuffer(int vertices, int floatsPerVertex, BufferUsage usage);
    std::unique_ptr<GpuBuffer> createIndexBuffer(int indices, BufferUsage usage);
    /// A render target comes with depth and stencil. Throws GpuError for a size that the GPU refuses.
    std::unique_ptr<GpuTexture> createTexture(const TextureLayout& layout);
    /// Takes the shader dialect of docs/rendering.md. Throws GpuError with the compiler's message.
    std::unique_ptr<GpuProgram> createProgram(std::string_view vertexSource, std::string_view fragmentSource);
    /// Compiles one stage on its own, only to throw GpuError if it is faulty.
    virtual void checkShader(ShaderKind /*kind*/, std::string_view /*source*/) {}

    void configureBackBuffer(int width, int height);
    const GpuTexture* backBuffer() const { return mBackBuffer.get(); }
    void setRenderToBackBuffer();
    /// With null, or once the texture is released, clears and draws are skipped.
    void setRenderToTexture(const GpuTexture* target);

    void setDepthTest(bool write, Compare compare);
    void setCulling(Cull cull) { mState.cull = cull; }
    void setBlendFactors(Blend source, Blend destination);
    void setColorMask(bool red, bool green, bool blue, bool alpha) { mState.colorMask = {red, green, blue, alpha}; }
    void setScissor(const ScissorBox& box);
    void clearScissor() { mState.scissored = false; }
    const DrawState& state() const { return mState; }

    /// Feeds attribute `stream` with `floats` (1 to 4) floats from float `offset` of each vertex; null unbinds.
    void setVertexBufferAt(int stream, const GpuBuffer* buffer, int offset = 0, int floats = 4);
    void unbindStreamsFrom(int firstStream);
    void setTextureAt(int slot, const GpuTexture* texture);
    const GpuTexture* textureAt(int slot) const { return mTextures.at(slot); }
    void setProgram(GpuProgram* program);
    /// Writes one register for each four values. Registers keep their values across draws and programs.
    void setConstants(ShaderKind kind, int firstRegister, std::span<const float> values);
    /// Four floats for each register.
    std::span<const float> constants(ShaderKind kind) const { return mConstants[static_cast<std::size_t>(kind)]; }

    /// Clears the whole target, whatever the masks and the scissor: colour, depth to 1 and stencil to 0.
    void clear(float red, float green, float blue, float alpha);
    /// A negative count, or one that reaches past the buffer's end, draws up to the end.
    void drawTriangles(const GpuBuffer& indices, int firstIndex = 0, int triangles = -1);
    /// Copies a render target over the whole of the current one, whatever the state: far cheaper than drawing it, on
    /// a software renderer. False, with nothing done, unless the two are of one size.
    [[nodiscard]] bool copyFrom(const GpuTexture* source);
    void present();

    /// Reads a render target or the back buffer. It stalls the GPU: for tests and tools, never within a frame.
    virtual GpuPixels readPixels(const GpuTexture& /*target*/) { return {}; }
    /// The first error that the driver has noted since the last call, or nothing. It stalls the GPU too.
    virtual std::string takeError() { return {}; }

protected:
    struct Stream {
        const GpuBuffer* buffer = nullptr;
        int offset = 0;
        int floats = 0;
    };

    const std::array<Stream, VERTEX_STREAMS>& streams() const { return mStreams; }

private:
    friend class GpuResource;
    friend class GpuBuffer;
    friend class GpuTexture;

    // A back end's share of the work. None of these is called once the context is lost.
    virtual std::unique_ptr<GpuBuffer> makeBuffer(int entries, int entryBytes, BufferUsage usage);
    virtual std::unique_ptr<GpuTexture> makeTexture(const TextureLayout& layout);
    virtual std::unique_ptr<GpuProgram> makeProgram(std::string_view vertexSource, std::string_view fragmentSource);
    virtual void clearTarget(const GpuTexture& /*target*/, const std::array<float, 4>& /*color*/) {}
    virtual void drawIndexed(const GpuTexture& /*target*/, GpuProgram& /*program*/, const GpuBuffer& /*indices*/,
                             int /*firstIndex*/, int /*count*/) {}
    virtual void copyTarget(const GpuTexture& /*source*/, const GpuTexture& /*target*/) {}
    virtual void show(const GpuTexture& /*backBuffer*/) {}

    /// Unbinds a resource that is being released from wherever it is bound.
    void forget(const GpuResource& resource);
    std::unique_ptr<GpuBuffer> createBuffer(int entries, int entryBytes, BufferUsage usage);
    const GpuTexture* target() const { return mRendersToBackBuffer ? mBackBuffer.get() : mTarget; }

    GpuDescription mDescription;
    GpuCounters mCounters;
    std::shared_ptr<bool> mLost = std::make_shared<bool>(false);
    std::uint64_t mLastResourceId = 0;

    DrawState mState;
    std::array<Stream, VERTEX_STREAMS> mStreams{};
    std::array<const GpuTexture*, SAMPLER_SLOTS> mTextures{};
    std::array<std::array<float, CONSTANT_REGISTERS * 4>, 2> mConstants{};
    GpuProgram* mProgram = nullptr;
    const GpuTexture* mTarget = nullptr;
    bool mRendersToBackBuffer = true;
    std::unique_ptr<GpuTexture> mBackBuffer;
};

} // namespace quellan::platform
