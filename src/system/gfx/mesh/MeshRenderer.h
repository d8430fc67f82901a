#pragma once

#include "system/gfx/Renderer.h"

namespace quellan {

class Mesh3D;
class MeshData;

/// Draws meshes lit through their normal maps, painted, and mirroring the environment. They are opaque, except within a
/// window that fades. It is no node of the tree; mesh nodes share one and call it while their matrices are in force.
class MeshRenderer : public Renderer {
public:
    /// The data must be ready.
    virtual void renderMesh(Mesh3D& mesh, MeshData& meshData);

protected:
    void create() override;
};

} // namespace quellan
