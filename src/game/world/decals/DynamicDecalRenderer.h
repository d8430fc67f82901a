#pragma once

#include <cstdint>
#include <vector>

#include "game/world/decals/DecalRenderer.h"

namespace quellan {

/// Decals that last for one draw, under things that move. What does not fit into `TRIS` triangles is left out.
class DynamicDecalRenderer : public DecalRenderer {
public:
    /// Forgets the patches that have been added.
    void flush();

protected:
    using DecalRenderer::DecalRenderer;

    /// A half height of 0 makes it square. The rotation turns the picture about the vertical, in degrees.
    void addPatch(double x, double z, double halfWidth, double halfHeight, double rotation);
    void drawPatches(const V3D& color, Blend source, Blend destination);

private:
    std::vector<float> mVertices;
    std::vector<std::uint16_t> mIndices;
};

} // namespace quellan
