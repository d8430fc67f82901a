/*
 * Fills one quad with the corners in `setUp`; each `bind` then reuses the same two buffers.
 */
#include "game/effects/UnitSquare.h"

#include "game/effects/QuadBatch.h"

namespace quellan {

void UnitSquare::setUp() {
    BaseObject::setUp();
    mCorners = registerObject(makeQuadVertices<Float2>(1));
    writeQuad(*mCorners, 0, QUAD_CORNERS);
    mIndices = quadIndices(1);
}

IndexBuffer& UnitSquare::bind() {
    mCorners->bindStreams({2});
    return *mIndices;
}

} // namespace quellan
