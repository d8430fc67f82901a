#pragma once

#include <GLES3/gl3.h>

#include <array>
#include <cstdint>

#include "platform/gpu/GpuTypes.h"

namespace quellan::platform {

class GlBuffer;

/// A vertex array object, and what it has been told. Each vertex buffer keeps one, so that drawing from it again takes
/// one call instead of several for each stream. It has to be bound for `feed` and `useIndices`.
class GlVertexArray {
public:
    GlVertexArray() { glGenVertexArrays(1, &mName); }
    GlVertexArray(const GlVertexArray&) = delete;
    GlVertexArray& operator=(const GlVertexArray&) = delete;

    /// Its owner calls this, unless the context is lost and has taken the object with it.
    void release() { glDeleteVertexArrays(1, &mName); }

    void bind() const { glBindVertexArray(mName); }
    /// As `GpuContext::setVertexBufferAt`.
    void feed(int stream, const GlBuffer* buffer, int offset, int floats);
    void useIndices(const GlBuffer& indices);

private:
    struct Stream {
        std::uint64_t buffer = 0;
        int offset = 0;
        int floats = 0;

        bool operator==(const Stream&) const = default;
    };

    GLuint mName = 0;
    std::array<Stream, VERTEX_STREAMS> mStreams{};
    std::uint64_t mIndices = 0;
};

} // namespace quellan::platform
