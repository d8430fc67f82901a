#include "platform/gpu/gl/GlVertexArray.h"

#include <utility>

#include "platform/gpu/gl/GlBuffer.h"

namespace quellan::platform {

void GlVertexArray::feed(int stream, const GlBuffer* buffer, int offset, int floats) {
    const Stream wanted = buffer != nullptr ? Stream{buffer->id(), offset, floats} : Stream{};
    if (std::exchange(mStreams[stream], wanted) == wanted) {
        return;
    }
    if (buffer != nullptr) {
        glBindBuffer(GL_ARRAY_BUFFER, buffer->name());
        // NOLINTNEXTLINE(performance-no-int-to-ptr): GL takes an offset into a buffer as a pointer.
        const auto* start = reinterpret_cast<const void*>(offset * sizeof(float));
        glVertexAttribPointer(stream, floats, GL_FLOAT, GL_FALSE, buffer->entryBytes(), start);
        glEnableVertexAttribArray(stream);
    } else {
        glDisableVertexAttribArray(stream);
    }
}

void GlVertexArray::useIndices(const GlBuffer& indices) {
    if (std::exchange(mIndices, indices.id()) != indices.id()) {
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices.name());
    }
}

} // namespace quellan::platform
