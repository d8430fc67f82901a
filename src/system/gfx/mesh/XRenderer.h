#pragma once

#include "system/gfx/Renderer.h"

namespace quellan {

class Mesh3D;
class MeshData;

/// Draws the glass of colonies: see-through, tinted pale yellow and mirroring the environment, on both faces. The
/// mesh's paint and colour play no part.
class XRenderer : public Renderer {
public:
    /// The data must be ready, and the mesh's world matrix in force.
    void renderMesh(Mesh3D& mesh, MeshData& meshData);

protected:
    void create() override;
};

} // namespace quellan
