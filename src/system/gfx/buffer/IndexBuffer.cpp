/*
 * Fills the CPU copy of an index buffer and draws from the GPU buffer that the base class makes
 * from it.
 */
#include "system/gfx/buffer/IndexBuffer.h"

#include <algorithm>
#include <cstdint>
#include <memory>
#include <span>

#include "platform/gpu/GpuContext.h"
#include "system/gfx/RenderManager.h"

namespace quellan {

void IndexBuffer::write(int firstIndex, std::span<const std::uint16_t> indices) {
    // The larger size wins, so a write inside the copy does not cut off what lies behind it.
    mCpuCopy.resize(std::max(mCpuCopy.size(), firstIndex + indices.size()));
    std::ranges::copy(indices, mCpuCopy.begin() + firstIndex);
    invalidate();
}

void IndexBuffer::drawTriangles(int firstIndex, int triangles) {
    // Without a context, or once disposed, nothing is drawn.
    if (const platform::GpuBuffer* buffer = gpuIndexBuffer()) {
        RenderManager::instance().gpuContext().drawTriangles(*buffer, firstIndex, triangles);
    }
}

std::unique_ptr<platform::GpuBuffer> IndexBuffer::createGpuBuffer(GpuContext& gpu, BufferUsage usage) const {
    return gpu.createIndexBuffer(numEntries(), usage);
}

} // namespace quellan
