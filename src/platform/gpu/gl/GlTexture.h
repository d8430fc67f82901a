#pragma once

#include <GLES3/gl3.h>

#include <cstdint>
#include <span>

#include "platform/gpu/GpuResources.h"

namespace quellan::platform {

class GlContext;

/// A flat texture, a cube, or a render target with its framebuffer.
class GlTexture final : public GpuTexture {
public:
    /// Without `keepCompressed`, DXT data is decoded as it is uploaded.
    GlTexture(GlContext& context, const TextureLayout& layout, bool keepCompressed);
    ~GlTexture() override;

    /// Binds it to the active texture unit.
    void bind() const { glBindTexture(mBindingPoint, mName); }
    GLuint framebuffer() const { return mFramebuffer; }

private:
    void write(int face, int level, std::span<const std::uint8_t> data) override;
    void bindForEditing() const;
    void attachFramebuffer();
    void release();

    GlContext& mContext;
    GLenum mBindingPoint;
    GLenum mStorage;
    GLuint mName = 0;
    GLuint mFramebuffer = 0;
    GLuint mDepthStencil = 0;
};

} // namespace quellan::platform
