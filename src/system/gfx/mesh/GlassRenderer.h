#pragma once

#include "system/gfx/mesh/MeshRenderer.h"

namespace quellan {

/// Draws meshes as clear glass of one fixed material, coloured by what it mirrors. The pass's `alpha` is the opacity.
class GlassRenderer : public MeshRenderer {
public:
    void renderMesh(Mesh3D& mesh, MeshData& meshData) override;

protected:
    void create() override;
};

} // namespace quellan
