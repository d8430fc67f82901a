/*
 * Copies one object's vertices and indices into blocks of a shared vertex buffer and a shared
 * index buffer. `inject` takes a block in each, checks that the sources fit, then writes the
 * vertices, and the indices shifted by the start of the vertex block. The two blocks are held
 * together or not at all. A change of source or target first empties the blocks and gives them
 * back.
 */
#include "system/gfx/buffer/Injection.h"

#include <algorithm>
#include <cstddef>
#include <optional>
#include <span>
#include <utility>

#include "support/Log.h"
#include "system/gfx/buffer/IndexBuffer.h"
#include "system/gfx/buffer/VertexBuffer.h"

namespace quellan {
namespace {

template <class Buffer>
void zeroBlock(Buffer* buffer, const std::optional<Fragment>& block) {
    if (buffer != nullptr && block) {
        // A block counts entries and the copy counts values, hence the stride in both the position
        // and the length.
        std::fill_n(buffer->cpuCopy().begin() + block->start * buffer->stride(), block->size() * buffer->stride(), 0);
        buffer->invalidate();
    }
}

void releaseBlock(BaseBuffer* buffer, std::optional<Fragment>& block) {
    if (buffer != nullptr && block) {
        buffer->cluster().removeBlock(*block);
    }
    // The block is forgotten even when its buffer is gone.
    block.reset();
}

} // namespace

void Injection::setVertexByteArray(std::shared_ptr<Vertices> source, std::size_t offset) {
    releaseInjection();
    // Null becomes an empty source, so the pointer can be followed without a check.
    mVertexSource = source ? std::move(source) : std::make_shared<Vertices>();
    mVertexOffset = offset;
}

void Injection::setIndexByteArray(std::shared_ptr<Indices> source, std::size_t offset) {
    releaseInjection();
    mIndexSource = source ? std::move(source) : std::make_shared<Indices>();
    mIndexOffset = offset;
}

void Injection::setBuffers(VertexBuffer* vertexBuffer, IndexBuffer* indexBuffer) {
    // Has to come before the targets change, because the blocks go back to the buffers that they
    // were taken from.
    releaseInjection();
    mTargetVertexBuffer = vertexBuffer;
    mTargetIndexBuffer = indexBuffer;
}

VertexBuffer* Injection::targetVertexBuffer() const {
    return mTargetVertexBuffer.get();
}

IndexBuffer* Injection::targetIndexBuffer() const {
    return mTargetIndexBuffer.get();
}

void Injection::inject() {
    if (!valid() || mVertices <= 0 || !mTargetVertexBuffer || !mTargetIndexBuffer || !takeBlocks()) {
        return;
    }
    if (!verticesFit() || !indicesFit()) {
        // Logged before the release, which clears the block that the message reads.
        logWarning("Geometry of {} vertices and {} triangles does not fit at vertex {}", mVertices, mTriangles,
                   mVertexBlock->start);
        releaseInjection();
        return;
    }
    injectVertices();
    injectIndices();
}

bool Injection::takeBlocks() {
    if (isInjected()) {
        // With unchanged counts the blocks stay, and the geometry is rewritten in place.
        if (mVertexBlock->size() == mVertices && mIndexBlock->size() == mTriangles * 3) {
            return true;
        }
        releaseInjection();
    }
    mVertexBlock = mTargetVertexBuffer->cluster().addBlock(mVertices);
    if (mVertexBlock) {
        mIndexBlock = mTargetIndexBuffer->cluster().addBlock(mTriangles * 3);
    }
    // `isInjected` looks at the vertex block alone, so that one must not stay behind when the
    // index buffer has no room.
    if (!mIndexBlock) {
        releaseInjection();
    }
    return isInjected();
}

bool Injection::verticesFit() const {
    return mVertexBlock && mTargetVertexBuffer && mVertexOffset + vertexFloats() <= mVertexSource->size();
}

std::size_t Injection::vertexFloats() const {
    return static_cast<std::size_t>(mVertexBlock->size()) * mTargetVertexBuffer->stride();
}

bool Injection::indicesFit() const {
    if (!mIndexBlock || !mTargetVertexBuffer || !mTargetIndexBuffer ||
        mIndexOffset + mIndexBlock->size() > mIndexSource->size()) {
        return false;
    }
    // The limit is what remains behind the block's start: at start 65000 in a buffer of 70000
    // vertices, it is 65536 - 65000 = 536.
    const int limit = std::min(IndexBuffer::MAX_VERTICES, mTargetVertexBuffer->numEntries()) - mVertexBlock->start;
    return std::ranges::all_of(std::span(*mIndexSource).subspan(mIndexOffset, mIndexBlock->size()),
                               [limit](int index) { return index < limit; });
}

void Injection::injectVertices() {
    if (verticesFit()) {
        mTargetVertexBuffer->write(mVertexBlock->start,
                                   std::span(*mVertexSource).subspan(mVertexOffset, vertexFloats()));
    }
}

void Injection::injectIndices() {
    if (indicesFit()) {
        // For a block that starts at vertex 8, the indices 0 1 2 become 8 9 10.
        std::ranges::transform(std::span(*mIndexSource).subspan(mIndexOffset, mIndexBlock->size()),
                               mTargetIndexBuffer->cpuCopy().begin() + mIndexBlock->start,
                               [first = mVertexBlock->start](int index) { return index + first; });
        mTargetIndexBuffer->invalidate();
    }
}

void Injection::injectEmpty() {
    zeroBlock(targetVertexBuffer(), mVertexBlock);
    zeroBlock(targetIndexBuffer(), mIndexBlock);
}

void Injection::releaseInjection() {
    // The zeros go in first, since `releaseBlock` forgets where the blocks were.
    injectEmpty();
    releaseBlock(targetVertexBuffer(), mVertexBlock);
    releaseBlock(targetIndexBuffer(), mIndexBlock);
}

void Injection::onDispose() {
    releaseInjection();
    BaseObject::onDispose();
}

} // namespace quellan
