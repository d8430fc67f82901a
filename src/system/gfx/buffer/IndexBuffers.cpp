/*
 * Builds the index buffer for quads once per size and hands the same one to whoever asks for that
 * size.
 */
#include "system/gfx/buffer/IndexBuffers.h"

#include <algorithm>
#include <cstdint>

#include "system/gfx/buffer/IndexBuffer.h"

namespace quellan {
namespace {

/// Goes on working when a pass disposes it.
class PermanentIndexBuffer final : public IndexBuffer {
public:
    using IndexBuffer::IndexBuffer;

private:
    void onDispose() override {}
};

Ref<IndexBuffer> makeQuadIndices(int size) {
    Ref<IndexBuffer> buffer = make<PermanentIndexBuffer>(size);
    auto index = buffer->cpuCopy().begin();
    // Quad 1 gives 4 5 6 4 6 7. The cap keeps the largest index at 16383 * 4 + 3 = 65535.
    for (int quad = 0; quad < std::min(size / IndexBuffers::INDICES_PER_QUAD, IndexBuffers::MAX_QUADS); ++quad) {
        for (const int corner : {0, 1, 2, 0, 2, 3}) {
            *index++ = static_cast<std::uint16_t>(quad * IndexBuffers::VERTICES_PER_QUAD + corner);
        }
    }
    return buffer;
}

} // namespace

Ref<IndexBuffer> IndexBuffers::getIB(int size) {
    // A new size gets an empty entry here, which is filled through the reference.
    Ref<IndexBuffer>& buffer = instance().mBySize[size];
    if (!buffer) {
        buffer = makeQuadIndices(size);
    }
    return buffer;
}

} // namespace quellan
