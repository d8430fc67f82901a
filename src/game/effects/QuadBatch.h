#pragma once

// What the passes that draw many translucent quads in one call have in common. For their source files.

#include <array>
#include <cstdint>

#include "system/gfx/Pass.h"
#include "system/math/Float3.h"

namespace quellan {

struct Float2 {
    float x = 0;
    float y = 0;

    static constexpr Float2 from(double x, double y) { return {static_cast<float>(x), static_cast<float>(y)}; }
};

/// Red, green, blue and alpha in a vertex.
struct FloatColor {
    Float3 rgb;
    float alpha = 0;

    static constexpr FloatColor from(std::uint32_t argb) {
        const V3D channels = colorChannels(argb);
        return {Float3::from(channels), static_cast<float>(channels.w)};
    }
};

/// The four vertices of one quad.
template <class Vertex>
using Quad = std::array<Vertex, IndexBuffers::VERTICES_PER_QUAD>;

inline constexpr Quad<Float2> QUAD_CORNERS{{{1, -1}, {-1, -1}, {-1, 1}, {1, 1}}};

/// The texture coordinates of a corner. A mirror of -1 flips the picture along that axis.
constexpr Float2 cornerUv(const Float2& corner, const Float2& mirror = {1, 1}) {
    return {mirror.x * corner.x * 0.5F + 0.5F, mirror.y * corner.y * 0.5F + 0.5F};
}
Float2 randomMirror();
/// From -0.5 to 0.5.
double randomCentred();

template <class Vertex>
Ref<VertexBuffer> makeQuadVertices(int quads, BufferUsage usage = BufferUsage::STATIC) {
    return make<VertexBuffer>(quads * IndexBuffers::VERTICES_PER_QUAD, int{sizeof(Vertex) / sizeof(float)}, usage);
}

inline Ref<IndexBuffer> quadIndices(int quads) {
    return IndexBuffers::getIB(quads * IndexBuffers::INDICES_PER_QUAD);
}

template <class Vertex>
void writeQuad(VertexBuffer& buffer, int slot, const Quad<Vertex>& quad) {
    buffer.write(slot * IndexBuffers::VERTICES_PER_QUAD, quad);
}

/// Writes the quad of `vertexAt(corner)` for each of `QUAD_CORNERS`.
template <class VertexAt>
void writeCorners(VertexBuffer& buffer, int slot, VertexAt vertexAt) {
    writeQuad(buffer, slot,
              std::array{vertexAt(QUAD_CORNERS[0]), vertexAt(QUAD_CORNERS[1]), vertexAt(QUAD_CORNERS[2]),
                         vertexAt(QUAD_CORNERS[3])});
}

/// Draws both sides of the first quads with the streams and the program in force, weighted by their alpha and without
/// writing depth. It puts the camera's matrix into the vertex registers 0 to 3.
void drawQuads(IndexBuffer& indices, int quads, Compare depth, Blend destination = Blend::ONE_MINUS_SOURCE_ALPHA);

inline constexpr const char* TINTED_SHADER = "game/effects/tinted.frag";

} // namespace quellan
