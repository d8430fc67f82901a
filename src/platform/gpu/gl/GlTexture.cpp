#include "platform/gpu/gl/GlTexture.h"

#include <GLES2/gl2ext.h>

#include <cstdint>
#include <span>
#include <vector>

#include "platform/gpu/Dxt.h"
#include "platform/gpu/gl/GlContext.h"

namespace quellan::platform {
namespace {

GLenum storageFor(TextureFormat format, bool keepCompressed) {
    if (format == TextureFormat::WHITE) {
        return GL_R8;
    }
    if (format == TextureFormat::BGRA || !keepCompressed) {
        return GL_RGBA8;
    }
    return format == TextureFormat::DXT1 ? GL_COMPRESSED_RGBA_S3TC_DXT1_EXT : GL_COMPRESSED_RGBA_S3TC_DXT5_EXT;
}

} // namespace

GlTexture::GlTexture(GlContext& context, const TextureLayout& layout, bool keepCompressed)
    : GpuTexture(context, layout),
      mContext(context),
      mBindingPoint(layout.kind == TextureKind::CUBE ? GL_TEXTURE_CUBE_MAP : GL_TEXTURE_2D),
      mStorage(storageFor(layout.format, keepCompressed)) {
    mContext.makeCurrent();
    glGenTextures(1, &mName);
    bindForEditing();
    glTexStorage2D(mBindingPoint, layout.levels, mStorage, layout.width, layout.height);
    glTexParameteri(mBindingPoint, GL_TEXTURE_MAX_LEVEL, layout.levels - 1);
    if (layout.kind == TextureKind::RENDER_TARGET) {
        attachFramebuffer();
    } else if (mStorage == GL_RGBA8) {
        // ES has no BGRA uploads, so the bytes go in as they are and trade places when sampled.
        glTexParameteri(mBindingPoint, GL_TEXTURE_SWIZZLE_R, GL_BLUE);
        glTexParameteri(mBindingPoint, GL_TEXTURE_SWIZZLE_B, GL_RED);
    } else if (mStorage == GL_R8) {
        for (const GLenum channel : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B}) {
            glTexParameteri(mBindingPoint, channel, GL_ONE);
        }
        glTexParameteri(mBindingPoint, GL_TEXTURE_SWIZZLE_A, GL_RED);
    }
}

GlTexture::~GlTexture() {
    if (!isLost()) {
        release();
    }
}

void GlTexture::release() {
    mContext.makeCurrent();
    glDeleteFramebuffers(1, &mFramebuffer);
    glDeleteRenderbuffers(1, &mDepthStencil);
    glDeleteTextures(1, &mName);
}

/// On a unit past the sampler slots, so that their bindings stay.
void GlTexture::bindForEditing() const {
    glActiveTexture(GL_TEXTURE0 + SAMPLER_SLOTS);
    bind();
}

void GlTexture::attachFramebuffer() {
    glGenRenderbuffers(1, &mDepthStencil);
    glBindRenderbuffer(GL_RENDERBUFFER, mDepthStencil);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, layout().width, layout().height);

    // The read binding leaves the current draw target alone.
    glGenFramebuffers(1, &mFramebuffer);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, mFramebuffer);
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, mName, 0);
    glFramebufferRenderbuffer(GL_READ_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, mDepthStencil);
    if (glCheckFramebufferStatus(GL_READ_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        release();
        throw GpuError("The GPU refuses the render target");
    }
}

void GlTexture::write(int face, int level, std::span<const std::uint8_t> data) {
    const GLenum target = mBindingPoint == GL_TEXTURE_2D ? GL_TEXTURE_2D : GL_TEXTURE_CUBE_MAP_POSITIVE_X + face;
    const int width = levelSide(layout().width, level);
    const int height = levelSide(layout().height, level);
    mContext.makeCurrent();
    bindForEditing();
    if (layout().format == TextureFormat::WHITE) {
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1); // The rows of small levels are shorter than the usual four bytes.
        glTexSubImage2D(target, level, 0, 0, width, height, GL_RED, GL_UNSIGNED_BYTE, data.data());
        return;
    }
    if (mStorage != GL_RGBA8) {
        glCompressedTexSubImage2D(target, level, 0, 0, width, height, mStorage, static_cast<GLsizei>(data.size()),
                                  data.data());
        return;
    }
    std::vector<std::uint8_t> decoded;
    if (layout().format != TextureFormat::BGRA) {
        decoded = decodeDxt(layout().format, width, height, data);
        data = decoded;
    }
    glTexSubImage2D(target, level, 0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, data.data());
}

} // namespace quellan::platform
