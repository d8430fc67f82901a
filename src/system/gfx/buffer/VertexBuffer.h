#pragma once

#include <cstddef>
#include <initializer_list>
#include <memory>
#include <span>
#include <type_traits>
#include <vector>

#include "system/gfx/buffer/BaseBuffer.h"

namespace quellan {

/// Vertices of `stride` floats each.
class VertexBuffer : public BaseBuffer {
public:
    VertexBuffer(int vertices, int stride, BufferUsage usage = BufferUsage::STATIC)
        : BaseBuffer(vertices, stride, usage) {}

    /// May be made longer; only `numEntries` vertices of it reach the GPU.
    std::vector<float>& cpuCopy() { return mCpuCopy; }

    /// Copies floats, or records made of floats, to where a vertex begins, and invalidates. The copy grows to fit.
    template <class Range>
    void write(int firstVertex, const Range& source) {
        const std::span values(source);
        static_assert(std::is_trivially_copyable_v<typename decltype(values)::value_type>);
        static_assert(alignof(typename decltype(values)::value_type) == alignof(float));
        writeBytes(firstVertex, std::as_bytes(values));
    }

    /// Feeds the attributes 0, 1, ... with this many floats each, in the order of the vertex, and unbinds the rest.
    void bindStreams(std::initializer_list<int> floatsPerAttribute);
    const platform::GpuBuffer* gpuVertexBuffer() { return gpuBuffer(); }

private:
    std::span<const std::byte> cpuBytes() const override { return std::as_bytes(std::span(mCpuCopy)); }
    void resizeCpuCopy(std::size_t values) override { mCpuCopy.resize(values); }
    std::unique_ptr<platform::GpuBuffer> createGpuBuffer(GpuContext& gpu, BufferUsage usage) const override;
    void writeBytes(int firstVertex, std::span<const std::byte> bytes);

    std::vector<float> mCpuCopy;
};

} // namespace quellan
