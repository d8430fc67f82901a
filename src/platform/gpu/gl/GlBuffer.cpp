#include "platform/gpu/gl/GlBuffer.h"

#include <cstddef>
#include <span>

#include "platform/gpu/gl/GlContext.h"

namespace quellan::platform {

GlBuffer::GlBuffer(GlContext& context, int entries, int entryBytes, BufferUsage usage)
    : GpuBuffer(context, entries, entryBytes),
      mContext(context),
      mUsage(usage == BufferUsage::DYNAMIC ? GL_DYNAMIC_DRAW : GL_STATIC_DRAW) {
    mContext.makeCurrent();
    glGenBuffers(1, &mName);
    discard();
}

GlBuffer::~GlBuffer() {
    if (!isLost()) {
        mContext.makeCurrent();
        if (mVertexArray) {
            mVertexArray->release();
        }
        glDeleteBuffers(1, &mName);
    }
}

GlVertexArray& GlBuffer::vertexArray() const {
    if (!mVertexArray) {
        mVertexArray = std::make_unique<GlVertexArray>();
    }
    return *mVertexArray;
}

void GlBuffer::write(std::size_t offset, std::span<const std::byte> data) {
    mContext.makeCurrent();
    glBindBuffer(GL_COPY_WRITE_BUFFER, mName);
    glBufferSubData(GL_COPY_WRITE_BUFFER, static_cast<GLintptr>(offset), static_cast<GLsizeiptr>(data.size()),
                    data.data());
}

void GlBuffer::discard() {
    mContext.makeCurrent();
    glBindBuffer(GL_COPY_WRITE_BUFFER, mName);
    glBufferData(GL_COPY_WRITE_BUFFER, static_cast<GLsizeiptr>(entries()) * entryBytes(), nullptr, mUsage);
}

} // namespace quellan::platform
