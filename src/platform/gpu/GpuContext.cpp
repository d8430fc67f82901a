/*
 * Records bindings and draw state, checks and counts the work, and passes what remains to the
 * virtual functions of a back end. The bindings are plain pointers that own nothing, so a resource
 * must be unbound through forget before it goes. Once the context is lost, the create functions
 * fall back on the base class's own resources, and drawing stops because no target is left.
 */
#include "platform/gpu/GpuContext.h"

#include <fmt/core.h>

#include <algorithm>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <string_view>
#include <utility>

namespace quellan::platform {
namespace {

/// A resource of a lost context is as good as none.
template <typename Resource>
Resource* usable(Resource* resource) {
    // The setters store null for a lost resource, so the drawing functions can treat it like an
    // empty binding.
    return resource != nullptr && !resource->isLost() ? resource : nullptr;
}

template <typename Resource>
void unbindIfSame(Resource*& binding, const GpuResource& released) {
    if (binding == &released) {
        binding = nullptr;
    }
}

bool isPossible(const TextureLayout& layout, int maxSize) {
    const int longSide = std::max(layout.width, layout.height);
    // The short side is checked first, so the long side is positive when it is cast. A full chain
    // halves the long side down to 1: 256 allows 9 levels, and so does 300.
    return std::min(layout.width, layout.height) >= 1 && longSide <= maxSize && layout.levels >= 1 &&
           layout.levels <= static_cast<int>(std::bit_width(static_cast<unsigned>(longSide))) &&
           (layout.kind != TextureKind::CUBE || layout.width == layout.height) &&
           (layout.kind != TextureKind::RENDER_TARGET || layout.format == TextureFormat::BGRA);
}

} // namespace

GpuContext::GpuContext(GpuDescription description) : mDescription(std::move(description)) {}

GpuContext::~GpuContext() {
    // A derived class is already destroyed at this point, so only the base's share can run here; a
    // back end has to release its own things in its own destructor.
    GpuContext::lose();
}

// The flag is raised first, so that whatever runs while the back buffer is destroyed already finds
// the context lost. The bindings are cleared before the back buffer is freed, as they may point to
// it. The counters, draw state and constants are kept.
void GpuContext::lose() {
    *mLost = true;
    mStreams = {};
    mTextures = {};
    mProgram = nullptr;
    mTarget = nullptr;
    mBackBuffer.reset();
}

std::unique_ptr<GpuBuffer> GpuContext::createVertexBuffer(int vertices, int floatsPerVertex, BufferUsage usage) {
    return createBuffer(vertices, floatsPerVertex * static_cast<int>(sizeof(float)), usage);
}

std::unique_ptr<GpuBuffer> GpuContext::createIndexBuffer(int indices, BufferUsage usage) {
    return createBuffer(indices, sizeof(std::uint16_t), usage);
}

std::unique_ptr<GpuBuffer> GpuContext::createBuffer(int entries, int entryBytes, BufferUsage usage) {
    // The qualified call bypasses the back end, so a lost context still gives the caller an object
    // and not null. createTexture and createProgram do the same.
    return isLost() ? GpuContext::makeBuffer(entries, entryBytes, usage) : makeBuffer(entries, entryBytes, usage);
}

std::unique_ptr<GpuTexture> GpuContext::createTexture(const TextureLayout& layout) {
    // Checked before the loss, so an impossible layout throws on a lost context too.
    if (!isPossible(layout, mDescription.maxTextureSize)) {
        throw GpuError(fmt::format("The GPU cannot make a texture of {} x {} with {} levels", layout.width,
                                   layout.height, layout.levels));
    }
    return isLost() ? GpuContext::makeTexture(layout) : makeTexture(layout);
}

std::unique_ptr<GpuProgram> GpuContext::createProgram(std::string_view vertexSource, std::string_view fragmentSource) {
    ++mCounters.programs;
    return isLost() ? GpuContext::makeProgram(vertexSource, fragmentSource) : makeProgram(vertexSource, fragmentSource);
}

std::unique_ptr<GpuBuffer> GpuContext::makeBuffer(int entries, int entryBytes, BufferUsage) {
    return std::make_unique<GpuBuffer>(*this, entries, entryBytes);
}

std::unique_ptr<GpuTexture> GpuContext::makeTexture(const TextureLayout& layout) {
    return std::make_unique<GpuTexture>(*this, layout);
}

std::unique_ptr<GpuProgram> GpuContext::makeProgram(std::string_view, std::string_view) {
    return std::make_unique<GpuProgram>(*this);
}

void GpuContext::configureBackBuffer(int width, int height) {
    if (!isLost()) {
        // Clamping keeps the size within what createTexture accepts: a minimised window of 0 x 0
        // gives 1 x 1, and a width of 5000 gives 4096 under the default limit.
        mBackBuffer = createTexture({.kind = TextureKind::RENDER_TARGET,
                                     .width = std::clamp(width, 1, mDescription.maxTextureSize),
                                     .height = std::clamp(height, 1, mDescription.maxTextureSize)});
    }
}

void GpuContext::setRenderToBackBuffer() {
    mRendersToBackBuffer = true;
    mTarget = nullptr;
}

void GpuContext::setRenderToTexture(const GpuTexture* target) {
    mRendersToBackBuffer = false;
    // An unusable target is stored as null and not replaced by the back buffer, so clears and
    // draws are skipped until another target is set.
    mTarget = usable(target) != nullptr && target->layout().kind == TextureKind::RENDER_TARGET ? target : nullptr;
}

void GpuContext::setDepthTest(bool write, Compare compare) {
    mState.depthWrite = write;
    mState.depthCompare = compare;
}

void GpuContext::setBlendFactors(Blend source, Blend destination) {
    mState.sourceBlend = source;
    mState.destinationBlend = destination;
}

void GpuContext::setScissor(const ScissorBox& box) {
    mState.scissored = true;
    // A negative width or height becomes 0, leaving an empty box.
    mState.scissor = {box.x, box.y, std::max(box.width, 0), std::max(box.height, 0)};
}

void GpuContext::setVertexBufferAt(int stream, const GpuBuffer* buffer, int offset, int floats) {
    // An index out of range throws; a negative one turns into a huge number in the cast and throws
    // as well.
    mStreams.at(static_cast<std::size_t>(stream)) = {usable(buffer), offset, floats};
}

void GpuContext::unbindStreamsFrom(int firstStream) {
    // A negative index unbinds every stream, and one past the end unbinds none.
    std::fill(mStreams.begin() + std::clamp(firstStream, 0, VERTEX_STREAMS), mStreams.end(), Stream{});
}

void GpuContext::setTextureAt(int slot, const GpuTexture* texture) {
    mTextures.at(static_cast<std::size_t>(slot)) = usable(texture);
}

void GpuContext::setProgram(GpuProgram* program) {
    mProgram = usable(program);
}

void GpuContext::setConstants(ShaderKind kind, int firstRegister, std::span<const float> values) {
    auto& registers = mConstants[static_cast<std::size_t>(kind)];
    // A register is four floats, so 8 values from register 2 fill floats 8 to 15 and need room for
    // 16. The sign is tested first, because the cast would wrap a negative index.
    if (firstRegister < 0 || static_cast<std::size_t>(firstRegister) * 4 + values.size() > registers.size()) {
        throw GpuError("No such constant register");
    }
    std::copy(values.begin(), values.end(), registers.begin() + firstRegister * 4);
}

void GpuContext::clear(float red, float green, float blue, float alpha) {
    if (target() != nullptr) {
        ++mCounters.clears;
        clearTarget(*target(), {red, green, blue, alpha});
    }
}

void GpuContext::drawTriangles(const GpuBuffer& indices, int firstIndex, int triangles) {
    if (target() == nullptr || mProgram == nullptr || indices.isLost() || firstIndex < 0) {
        return;
    }
    // Left-over indices that make no whole triangle are dropped: 37 indices from index 6 leave 31,
    // which is 10 triangles. A start past the end gives nothing to draw.
    const int available = (indices.entries() - firstIndex) / 3;
    const int drawn = triangles < 0 ? available : std::min(triangles, available);
    if (drawn > 0) {
        ++mCounters.draws;
        mCounters.triangles += drawn;
        drawIndexed(*target(), *mProgram, indices, firstIndex, drawn * 3);
    }
}

bool GpuContext::copyFrom(const GpuTexture* source) {
    // The target is a render target in either mode, so equal layouts imply that the source is one
    // too. Copying a texture onto itself is refused.
    if (target() == nullptr || usable(source) == nullptr || source == target() ||
        source->layout() != target()->layout()) {
        return false;
    }
    ++mCounters.draws;
    copyTarget(*source, *target());
    return true;
}

void GpuContext::present() {
    // There is no back buffer before configureBackBuffer or after a loss, and then nothing is
    // shown or counted.
    if (mBackBuffer) {
        ++mCounters.presents;
        show(*mBackBuffer);
    }
}

// One resource may be bound in several places, so each is searched. A new binding must be added
// here and in lose, or it would dangle. If the current target goes, mRendersToBackBuffer stays
// false, so later draws are skipped and do not land in the back buffer.
void GpuContext::forget(const GpuResource& resource) {
    for (Stream& stream : mStreams) {
        unbindIfSame(stream.buffer, resource);
    }
    for (const GpuTexture*& texture : mTextures) {
        unbindIfSame(texture, resource);
    }
    unbindIfSame(mProgram, resource);
    unbindIfSame(mTarget, resource);
}

} // namespace quellan::platform
