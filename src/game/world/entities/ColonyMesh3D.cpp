/*
 * Tells glass, chimneys and plain parts of a colony's mesh apart by file name and draws each in
 * its own way. The choice is made when the mesh data is set, and `render` then queues glass and
 * smoke with the world matrix of that moment. Child parts are made as the same class with the same
 * colony, so these rules reach them too.
 */
#include "game/world/entities/ColonyMesh3D.h"

#include <string_view>
#include <utility>

#include "game/world/WorldScene.h"
#include "game/world/entities/Colony.h"
#include "support/Text.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/mesh/MeshData.h"

namespace quellan {
namespace {

constexpr std::string_view GLASS_FILE = "c12.3do";

struct Chimney {
    std::string_view file;
    /// Of the smoke above the part's origin, in world units.
    double raise;
};
constexpr Chimney CHIMNEYS[] = {{"c03.3do", 0}, {"c15.3do", 0.7}, {"c18.3do", 1.3}};

} // namespace

void ColonyMesh3D::setMeshData(Ref<MeshData> data) {
    const std::string_view path = data ? std::string_view(data->fileName()) : "";
    mGlass = contains(path, GLASS_FILE);
    // The new part may have no smoke, or smoke at another height.
    kill(mSmokeParticleRenderer);
    for (const Chimney& chimney : CHIMNEYS) {
        if (contains(path, chimney.file)) {
            mSmokeParticleRenderer = registerObject(WorldScene::get().createSmoke(chimney.raise));
        }
    }
    // Moved only at the end, since `path` looks into the data until here.
    Mesh3D::setMeshData(std::move(data));
}

Ref<Mesh3D> ColonyMesh3D::createMesh3D(Ref<MeshData> data, double scale, Ref<MeshRenderer> pass) const {
    return make<ColonyMesh3D>(std::move(data), scale, std::move(pass), mColony);
}

void ColonyMesh3D::render() {
    if (mGlass) {
        mMatrix = RenderManager::instance().translationMatrix();
        WorldScene::get().queueTransparent(*this);
        // NOLINTNEXTLINE(bugprone-parent-virtual-call): only the children; the glass itself is drawn later.
        RenderObject::render();
        return;
    }
    // The colony is held weakly, so a mesh that outlives it no longer smokes.
    if (mSmokeParticleRenderer && mColony && mColony->xpAdded() > 0) {
        mMatrix = RenderManager::instance().translationMatrix();
        WorldScene::get().queueSmoke(*mSmokeParticleRenderer, mMatrix);
    }
    Mesh3D::render();
}

} // namespace quellan
