/*
 * Keeps a CPU copy of a buffer's entries and brings the GPU's copy up to date when it is asked
 * for. A GPU buffer that is missing or lost is made again from the CPU copy, so callers need not
 * handle a new context themselves.
 */
#include "system/gfx/buffer/BaseBuffer.h"

#include <algorithm>
#include <cstddef>

#include "platform/gpu/GpuContext.h"
#include "support/LargeBuffer.h"
#include "system/gfx/RenderManager.h"

namespace quellan {
namespace {

/// A smaller buffer is made to be filled at once.
constexpr std::size_t POOL_BYTES = 256 << 10;

} // namespace

BaseBuffer::BaseBuffer(int entries, int stride, BufferUsage usage)
    : mNumEntries(std::max(entries, 1)), mStride(stride), mBufferUsage(usage), mCluster(mNumEntries) {}

BaseBuffer::~BaseBuffer() = default;

void BaseBuffer::setUp() {
    BaseObject::setUp();
    resizeCpuCopy(static_cast<std::size_t>(mNumEntries) * mStride);
    // The pools are made for the worst case, and most of each is never written.
    if (mBufferUsage == BufferUsage::DYNAMIC && cpuCopySize() >= POOL_BYTES) {
        releaseZeroPages(cpuBytes());
    }
}

void BaseBuffer::onDispose() {
    mGpuBuffer.reset();
    // Keeps createBuffer from making a new GPU buffer if a draw still asks for one.
    mReleased = true;
    mCluster.reset();
    BaseObject::onDispose();
}

void BaseBuffer::setNumEntries(int entries) {
    mNumEntries = std::max(entries, 1);
    // The GPU buffer was made for the old count; the next upload makes another.
    mGpuBuffer.reset();
}

void BaseBuffer::upload(int start, int count) {
    if (count > mNumEntries) {
        setNumEntries(count);
    }
    if (!hasGpuBuffer()) {
        createBuffer();
        return;
    }
    if (start == 0 && count < 0) {
        refill();
        return;
    }
    const std::span<const std::byte> bytes = cpuBytes();
    const auto entryBytes = static_cast<std::size_t>(mGpuBuffer->entryBytes());
    // The entries that the CPU copy has from start on. With 400 bytes of 16 each there are 25;
    // from 20 on 5 are held, so a count of 10 sends 5, and a start of 30 sends nothing.
    const int held = static_cast<int>(bytes.size() / entryBytes) - start;
    const int sent = count < 0 ? held : std::min(count, held);
    if (start >= 0 && sent > 0) {
        mGpuBuffer->upload(start, bytes.subspan(start * entryBytes, sent * entryBytes));
    }
}

void BaseBuffer::increaseSize() {
    setNumEntries(2 * mNumEntries);
    resizeCpuCopy(static_cast<std::size_t>(mNumEntries) * mStride);
}

const platform::GpuBuffer* BaseBuffer::gpuBuffer() {
    if (mInvalid || !hasGpuBuffer()) {
        // Without a valid context this makes no buffer and null is returned; the next call tries
        // again.
        upload();
        mInvalid = false;
    }
    return mGpuBuffer.get();
}

bool BaseBuffer::hasGpuBuffer() const {
    return mGpuBuffer && !mGpuBuffer->isLost();
}

void BaseBuffer::createBuffer() {
    mGpuBuffer.reset();
    const RenderManager* manager = RenderManager::existing();
    if (!mReleased && manager != nullptr && manager->isContextValid()) {
        mGpuBuffer = createGpuBuffer(manager->gpuContext(), mBufferUsage);
        refill();
    }
}

void BaseBuffer::refill() {
    const std::span<const std::byte> bytes = cpuBytes();
    // A cluster end of 100 with 32 bytes an entry sends 3200 bytes; an end of 0 sends the whole
    // copy.
    const std::size_t pooled = static_cast<std::size_t>(mCluster.getEnd()) * mGpuBuffer->entryBytes();
    // Nothing is drawn from behind a pool's last block, and what is not sent takes no memory.
    mGpuBuffer->refill(pooled > 0 ? bytes.first(std::min(pooled, bytes.size())) : bytes);
}

} // namespace quellan
