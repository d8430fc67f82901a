/*
 * Copies vertex data into the CPU copy and feeds the GPU buffer made from it to the vertex
 * attributes.
 */
#include "system/gfx/buffer/VertexBuffer.h"

#include <algorithm>
#include <cstddef>
#include <memory>
#include <span>

#include "platform/gpu/GpuContext.h"
#include "system/gfx/RenderManager.h"

namespace quellan {

void VertexBuffer::writeBytes(int firstVertex, std::span<const std::byte> bytes) {
    // At a stride of 8, vertex 3 begins at float 24. The copy grows to the end of the new data and
    // never shrinks here.
    const std::size_t first = static_cast<std::size_t>(firstVertex) * stride();
    mCpuCopy.resize(std::max(mCpuCopy.size(), first + bytes.size() / sizeof(float)));
    std::ranges::copy(bytes, std::as_writable_bytes(std::span(mCpuCopy).subspan(first)).begin());
    invalidate();
}

void VertexBuffer::bindStreams(std::initializer_list<int> floatsPerAttribute) {
    GpuContext& gpu = RenderManager::instance().gpuContext();
    const platform::GpuBuffer* buffer = gpuVertexBuffer();
    int stream = 0;
    int offset = 0;
    // For {3, 2}, attribute 0 reads from float 0 and attribute 1 from float 3; streams from 2 on
    // are unbound.
    for (const int floats : floatsPerAttribute) {
        gpu.setVertexBufferAt(stream++, buffer, offset, floats);
        offset += floats;
    }
    gpu.unbindStreamsFrom(stream);
}

std::unique_ptr<platform::GpuBuffer> VertexBuffer::createGpuBuffer(GpuContext& gpu, BufferUsage usage) const {
    return gpu.createVertexBuffer(numEntries(), stride(), usage);
}

} // namespace quellan
