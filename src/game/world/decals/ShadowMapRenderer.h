#pragma once

#include <utility>

#include "system/gfx/RenderObject.h"

namespace quellan {

class BaseTexture;
class Mesh3D;
class RenderTexture;

/// Bakes the soft shadow of a mesh into the alpha of a texture: once when it is made, and again, for as long as it is
/// kept, whenever that texture is made anew. It leaves the mesh at the origin, turned by 45 degrees.
///
/// With the scene's light the picture is the ground from -5 to 5 around the mesh, u along z and v along x.
class ShadowMapRenderer : public RenderObject {
public:
    /// The target is a render texture or a region of one. `light` points towards the light.
    ShadowMapRenderer(Ref<BaseTexture> target, Weak<Mesh3D> mesh, const V3D& light)
        : mTex(std::move(target)), mMesh(mesh), mLight(light) {}

    BaseTexture* tex() const { return mTex; }

protected:
    void setUp() override;

private:
    void renderShadowMap();
    void drawMeshFromLight(RenderTexture& scratch);
    static void soften(RenderTexture& scratch);
    void copyToTarget(RenderTexture& scratch);

    Ref<BaseTexture> mTex;
    Weak<Mesh3D> mMesh;
    V3D mLight;
};

} // namespace quellan
