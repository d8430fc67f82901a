#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "system/gfx/buffer/BaseBuffer.h"

namespace quellan {

/// 16-bit vertex numbers, three to a triangle.
class IndexBuffer : public BaseBuffer {
public:
    /// As many vertices as an index can tell apart.
    static constexpr int MAX_VERTICES = 65536;

    explicit IndexBuffer(int indices, BufferUsage usage = BufferUsage::STATIC) : BaseBuffer(indices, 1, usage) {}

    std::vector<std::uint16_t>& cpuCopy() { return mCpuCopy; }
    /// Copies indices in, and invalidates. The copy grows to fit.
    void write(int firstIndex, std::span<const std::uint16_t> indices);

    /// Draws with the state, streams and program in force; a count of -1 runs to the end of the buffer.
    void drawTriangles(int firstIndex = 0, int triangles = -1);
    const platform::GpuBuffer* gpuIndexBuffer() { return gpuBuffer(); }

private:
    std::span<const std::byte> cpuBytes() const override { return std::as_bytes(std::span(mCpuCopy)); }
    void resizeCpuCopy(std::size_t values) override { mCpuCopy.resize(values); }
    std::unique_ptr<platform::GpuBuffer> createGpuBuffer(GpuContext& gpu, BufferUsage usage) const override;

    std::vector<std::uint16_t> mCpuCopy;
};

} // namespace quellan
