#pragma once

#include <GLES3/gl3.h>

#include <cstddef>
#include <memory>
#include <span>

#include "platform/gpu/GpuResources.h"
#include "platform/gpu/gl/GlVertexArray.h"

namespace quellan::platform {

class GlContext;

/// Vertices or indices. Uploads go through a binding point that no draw uses.
class GlBuffer final : public GpuBuffer {
public:
    GlBuffer(GlContext& context, int entries, int entryBytes, BufferUsage usage);
    ~GlBuffer() override;

    GLuint name() const { return mName; }
    /// For the draws whose first stream comes from this buffer. Made at the first of them.
    GlVertexArray& vertexArray() const;

private:
    void write(std::size_t offset, std::span<const std::byte> data) override;
    void discard() override;

    GlContext& mContext;
    GLenum mUsage;
    GLuint mName = 0;
    mutable std::unique_ptr<GlVertexArray> mVertexArray;
};

} // namespace quellan::platform
