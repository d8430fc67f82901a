#pragma once

#include <utility>

#include "system/gfx/mesh/Mesh3D.h"

namespace quellan {

class Colony;

/// The mesh of a colony, and of each of its buildings. Glass parts are queued for the transparent pass instead of
/// being drawn, and chimneys smoke while the colony grows. Parts are told apart by their file names.
class ColonyMesh3D : public Mesh3D {
public:
    ColonyMesh3D(Ref<MeshData> data, double scale, Ref<MeshRenderer> pass, Weak<Colony> colony)
        : Mesh3D(std::move(data), scale, std::move(pass)), mColony(colony) {}

    void setMeshData(Ref<MeshData> data) override;
    void render() override;

    /// The world matrix at which the part was last queued.
    const M3D& matrix() const { return mMatrix; }

protected:
    Ref<Mesh3D> createMesh3D(Ref<MeshData> data, double scale, Ref<MeshRenderer> pass) const override;

private:
    Weak<Colony> mColony;
    bool mGlass = false;
    Ref<RenderObject> mSmokeParticleRenderer;
    M3D mMatrix;
};

} // namespace quellan
