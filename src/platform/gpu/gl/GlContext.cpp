#include "platform/gpu/gl/GlContext.h"

#include <GLES2/gl2ext.h>
#include <fmt/core.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/gpu/gl/GlBuffer.h"
#include "platform/gpu/gl/GlOverlay.h"
#include "platform/gpu/gl/GlProgram.h"
#include "platform/gpu/gl/GlSurface.h"
#include "platform/gpu/gl/GlTexture.h"
#include "platform/window/Window.h"

namespace quellan::platform {
namespace {

/// Records a new binding, and says whether GL has to be told.
template <typename Binding>
bool rebind(Binding& bound, const Binding& wanted) {
    return std::exchange(bound, wanted) != wanted;
}

const void* byteOffset(std::size_t bytes) {
    // NOLINTNEXTLINE(performance-no-int-to-ptr): GL takes an offset into a buffer as a pointer.
    return reinterpret_cast<const void*>(bytes);
}

GLuint framebufferOf(const GpuTexture& target) {
    return static_cast<const GlTexture&>(target).framebuffer();
}

GLint minFilter(const SamplerState& state, SamplerState::Mip fast) {
    switch (state.mip == SamplerState::Mip::FAST ? fast : state.mip) {
        case SamplerState::Mip::NEAREST:
            return state.linear ? GL_LINEAR_MIPMAP_NEAREST : GL_NEAREST_MIPMAP_NEAREST;
        case SamplerState::Mip::LINEAR:
            return state.linear ? GL_LINEAR_MIPMAP_LINEAR : GL_NEAREST_MIPMAP_LINEAR;
        default:
            return state.linear ? GL_LINEAR : GL_NEAREST;
    }
}

bool isSoftwareRenderer(const std::string& driverInfo) {
    return driverInfo.starts_with("llvmpipe") || driverInfo.starts_with("softpipe");
}

} // namespace

GlContext::GlContext(std::unique_ptr<GlSurface> surface, GpuDescription description)
    : GpuContext(std::move(description)), mSurface(std::move(surface)) {
    // A software renderer pays for compression, anisotropy and a second mip level at every pixel.
    if (!isSoftwareRenderer(this->description().driverInfo)) {
        mFastMip = SamplerState::Mip::LINEAR;
        mKeepsCompressed = mSurface->hasExtension("GL_EXT_texture_compression_s3tc");
        if (mSurface->hasExtension("GL_EXT_texture_filter_anisotropic")) {
            glGetFloatv(GL_MAX_TEXTURE_MAX_ANISOTROPY_EXT, &mMaxAnisotropy);
        }
    }
    makeCurrent();
    glDisable(GL_DITHER);
    mSurface->window().setOverlayPainter([this] { drawOverlayAlone(); });
    mPlainArray.emplace();
}

GlContext::~GlContext() {
    lose();
}

void GlContext::lose() {
    if (mSurface) {
        mSurface->window().setOverlayPainter({});
    }
    GpuContext::lose();
    mOverlay.reset();
    mSurface.reset(); // GL frees what is in the context.
}

void GlContext::makeCurrent() const {
    mSurface->makeCurrent();
}

void GlContext::checkShader(ShaderKind kind, std::string_view source) {
    if (!isLost()) {
        makeCurrent();
        GlProgram::check(kind, source);
    }
}

GpuPixels GlContext::readPixels(const GpuTexture& target) {
    const TextureLayout& layout = target.layout();
    if (isLost() || target.isLost() || layout.kind != TextureKind::RENDER_TARGET) {
        return {};
    }
    GpuPixels pixels{layout.width, layout.height, std::vector<std::uint8_t>(levelBytes(layout, 0))};
    makeCurrent();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebufferOf(target));
    glReadPixels(0, 0, layout.width, layout.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.rgba.data());
    return pixels;
}

void GlContext::discardPixels(bool discard) {
    makeCurrent();
    (discard ? glEnable : glDisable)(GL_RASTERIZER_DISCARD);
}

std::string GlContext::takeError() {
    if (isLost()) {
        return {};
    }
    makeCurrent();
    const GLenum error = glGetError();
    return error == GL_NO_ERROR ? std::string() : fmt::format("GL error {:#x}", error);
}

void GlContext::useProgram(const GlProgram& program) {
    if (rebind(mBoundProgram, program.id())) {
        glUseProgram(program.name());
    }
}

GLuint GlContext::samplerFor(const SamplerState& state) {
    GLuint& sampler = mSamplers[state];
    if (sampler == 0) {
        glGenSamplers(1, &sampler);
        glSamplerParameteri(sampler, GL_TEXTURE_MIN_FILTER, minFilter(state, mFastMip));
        glSamplerParameteri(sampler, GL_TEXTURE_MAG_FILTER, state.linear ? GL_LINEAR : GL_NEAREST);
        glSamplerParameteri(sampler, GL_TEXTURE_WRAP_S, state.repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE);
        glSamplerParameteri(sampler, GL_TEXTURE_WRAP_T, state.repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE);
        const GLfloat anisotropy = std::min(static_cast<GLfloat>(state.anisotropy), mMaxAnisotropy);
        if (anisotropy > 1) {
            glSamplerParameterf(sampler, GL_TEXTURE_MAX_ANISOTROPY_EXT, anisotropy);
        }
    }
    return sampler;
}

std::unique_ptr<GpuBuffer> GlContext::makeBuffer(int entries, int entryBytes, BufferUsage usage) {
    return std::make_unique<GlBuffer>(*this, entries, entryBytes, usage);
}

std::unique_ptr<GpuTexture> GlContext::makeTexture(const TextureLayout& layout) {
    return std::make_unique<GlTexture>(*this, layout, mKeepsCompressed);
}

std::unique_ptr<GpuProgram> GlContext::makeProgram(std::string_view vertexSource, std::string_view fragmentSource) {
    return std::make_unique<GlProgram>(*this, vertexSource, fragmentSource);
}

void GlContext::clearTarget(const GpuTexture& target, const std::array<float, 4>& color) {
    makeCurrent();
    bindTarget(target);
    mDrawState.apply({}); // GL's clear obeys the masks and the scissor.
    glClearColor(color[0], color[1], color[2], color[3]);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void GlContext::drawIndexed(const GpuTexture& target, GpuProgram& program, const GpuBuffer& indices, int firstIndex,
                            int count) {
    auto& glProgram = static_cast<GlProgram&>(program);
    makeCurrent();
    bindTarget(target);
    mDrawState.apply(state());
    useProgram(glProgram);
    glProgram.updateConstants();
    bindStreams(glProgram).useIndices(static_cast<const GlBuffer&>(indices));
    for (int slot = 0; slot < SAMPLER_SLOTS; ++slot) {
        if (glProgram.sampler(slot) != 0) {
            bindSlot(slot, textureAt(slot), glProgram.sampler(slot));
        }
    }
    glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_SHORT, byteOffset(firstIndex * sizeof(std::uint16_t)));
}

void GlContext::copyTarget(const GpuTexture& source, const GpuTexture& target) {
    const int width = target.layout().width;
    const int height = target.layout().height;
    makeCurrent();
    bindTarget(target);
    mDrawState.apply({}); // A blit obeys the scissor.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebufferOf(source));
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void GlContext::bindTarget(const GpuTexture& target) {
    if (rebind(mBoundTarget, target.id())) {
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebufferOf(target));
        glViewport(0, 0, target.layout().width, target.layout().height);
    }
}

/// Only the streams that the program reads are switched on, so a pass need not unbind those of the pass before it.
GlVertexArray& GlContext::bindStreams(const GlProgram& program) {
    const auto bufferOf = [&](int stream) {
        return program.readsStream(stream) ? static_cast<const GlBuffer*>(streams()[stream].buffer) : nullptr;
    };
    const GlBuffer* keeper = bufferOf(0);
    GlVertexArray& array = keeper != nullptr ? keeper->vertexArray() : *mPlainArray;
    if (rebind(mBoundArray, std::optional(keeper != nullptr ? keeper->id() : 0))) {
        array.bind();
    }
    for (int index = 0; index < VERTEX_STREAMS; ++index) {
        array.feed(index, bufferOf(index), streams()[index].offset, streams()[index].floats);
    }
    return array;
}

void GlContext::bindSlot(int slot, const GpuTexture* texture, GLuint sampler) {
    if (rebind(mBoundSlots[slot].texture, texture != nullptr ? texture->id() : std::uint64_t{0})) {
        glActiveTexture(GL_TEXTURE0 + slot);
        // A unit holds a flat texture and a cube side by side, and a slot only one of them.
        const bool cube = texture != nullptr && texture->layout().kind == TextureKind::CUBE;
        if (const bool wasCube = std::exchange(mBoundSlots[slot].cube, cube); texture == nullptr || wasCube != cube) {
            glBindTexture(wasCube ? GL_TEXTURE_CUBE_MAP : GL_TEXTURE_2D, 0);
        }
        if (texture != nullptr) {
            static_cast<const GlTexture*>(texture)->bind();
        }
    }
    if (rebind(mBoundSlots[slot].sampler, sampler)) {
        glBindSampler(slot, sampler);
    }
}

void GlContext::show(const GpuTexture& backBuffer) {
    compose(backBuffer);
    mSurface->window().swapBuffers();
    if (mSurface->wasReset()) {
        lose();
    }
}

void GlContext::drawOverlayAlone() {
    const Window& window = mSurface->window();
    const GlTexture black(
        *this, {.kind = TextureKind::RENDER_TARGET, .width = window.width(), .height = window.height()}, false);
    clearTarget(black, {0, 0, 0, 1});
    compose(black);
}

/// Puts the picture, with the overlay on it, into the window's buffer.
void GlContext::compose(const GpuTexture& backBuffer) {
    makeCurrent();
    const Overlay* overlay = mSurface->window().overlay();
    if (overlay != nullptr && !overlay->pixels.empty()) {
        bindTarget(backBuffer);
        drawOverlay(*overlay);
    }
    if (mSurface->isOnScreen()) {
        copyToScreen(backBuffer);
    }
}

void GlContext::drawOverlay(const Overlay& overlay) {
    if (!mOverlay) {
        mOverlay = std::make_unique<GlOverlay>(*this);
    }
    const GlProgram& program = mOverlay->program();
    mDrawState.apply({.depthWrite = false,
                      .depthCompare = Compare::ALWAYS,
                      .sourceBlend = Blend::SOURCE_ALPHA,
                      .destinationBlend = Blend::ONE_MINUS_SOURCE_ALPHA});
    useProgram(program);
    bindStreams(program);
    bindSlot(0, &mOverlay->texture(overlay), program.sampler(0));
    glViewport(overlay.x, overlay.y, overlay.width, overlay.height);
    mBoundTarget = 0; // So that the viewport is set again.
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

void GlContext::copyToScreen(const GpuTexture& backBuffer) {
    const int width = backBuffer.layout().width;
    const int height = backBuffer.layout().height;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebufferOf(backBuffer));
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    mBoundTarget = 0;
    mDrawState.apply({});
    glBlitFramebuffer(0, 0, width, height, 0, height, width, 0, GL_COLOR_BUFFER_BIT, GL_NEAREST);

    // The frame's alpha is data; a compositor must not take it for transparency.
    mDrawState.apply({.colorMask = {false, false, false, true}});
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

} // namespace quellan::platform
