#pragma once

#include <GLES3/gl3.h>

#include "platform/gpu/GpuResources.h"

namespace quellan::platform {

class GlContext;

/// Vertices or indices. Uploads go through a binding point that no draw uses.
class GlBuffer final : public GpuBuffer {
public:
    GlBuffer(GlContext& context, int entries, int entryBytes, BufferUsage usage);
    ~GlBuffer() override;

    GLuint name() const { return mName; }

private:
    void write(std::size_t offset, std::span<const std::byte> data) override;
    GLsizeiptr size() const { return static_cast<GLsizeiptr>(entries()) * entryBytes(); }

    GlContext& mContext;
    GLenum mUsage;
    GLuint mName = 0;
};

} // namespace quellan::platform
