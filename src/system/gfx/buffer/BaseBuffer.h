#pragma once

#include <cstddef>
#include <memory>
#include <span>

#include "system/basic/BaseObject.h"
#include "system/gfx/Gpu.h"
#include "system/gfx/buffer/Cluster.h"

namespace quellan {

/// A GPU buffer with a CPU copy of its whole contents, all zeros at first. Write into the copy, then `invalidate` or
/// `upload`. The GPU side is made from the copy whenever it is needed and missing, so a buffer can exist before the
/// context and outlives its loss.
class BaseBuffer : public BaseObject {
public:
    ~BaseBuffer() override;

    int numEntries() const { return mNumEntries; }
    /// Resizes the GPU side only.
    void setNumEntries(int entries);
    /// In bytes.
    std::size_t cpuCopySize() const { return cpuBytes().size(); }
    /// Values to an entry.
    int stride() const { return mStride; }

    /// The copy is sent before the next draw: all of it, or up to the last block that is handed out.
    void invalidate() { mInvalid = true; }
    bool invalid() const { return mInvalid; }
    /// Sends entries now; a count of -1 runs to the end. A count beyond `numEntries` grows the GPU side to it.
    void upload(int start = 0, int count = -1);
    /// Doubles the entries, and keeps what is written.
    void increaseSize();

    /// Hands out blocks of the entries that the buffer was made with.
    Cluster& cluster() { return mCluster; }

protected:
    BaseBuffer(int entries, int stride, BufferUsage usage);
    void setUp() override;
    void onDispose() override;

    /// Up to date; null without a context, and once disposed.
    const platform::GpuBuffer* gpuBuffer();

private:
    virtual std::span<const std::byte> cpuBytes() const = 0;
    virtual void resizeCpuCopy(std::size_t values) = 0;
    virtual std::unique_ptr<platform::GpuBuffer> createGpuBuffer(GpuContext& gpu, BufferUsage usage) const = 0;

    bool hasGpuBuffer() const;
    void createBuffer();
    void refill();

    int mNumEntries;
    int mStride;
    BufferUsage mBufferUsage;
    bool mInvalid = false;
    /// Not the same as disposed: a shared buffer is never released.
    bool mReleased = false;
    Cluster mCluster;
    std::unique_ptr<platform::GpuBuffer> mGpuBuffer;
};

} // namespace quellan
