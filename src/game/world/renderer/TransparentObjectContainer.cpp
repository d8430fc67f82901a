/*
 * Queues glass meshes and draws them after its own children, all through one shared `XRenderer`.
 * The queue lasts for a single pass and holds the meshes weakly, so a mesh may be disposed between
 * `add` and `render`.
 */
#include "game/world/renderer/TransparentObjectContainer.h"

#include "game/world/entities/ColonyMesh3D.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/gfx/mesh/XRenderer.h"
#include "system/math/Camera3D.h"

namespace quellan {

void TransparentObjectContainer::setUp() {
    RenderObject::setUp();
    mGlassRenderer = registerObject(make<XRenderer>());
}

void TransparentObjectContainer::add(ColonyMesh3D& mesh) {
    mQueue.emplace_back(&mesh);
}

void TransparentObjectContainer::render() {
    RenderObject::render();
    RenderManager& manager = RenderManager::instance();
    manager.pushTranslationMatrix();
    for (const Weak<ColonyMesh3D>& mesh : mQueue) {
        // Skips meshes that are gone, have no data or are not ready yet. They aren't kept for
        // later: the queue is cleared all the same.
        if (MeshData* data = mesh ? mesh->meshData() : nullptr; data && data->ready()) {
            manager.translationMatrix() = mesh->matrix();
            // Meshes can belong to different cameras, so the position is set for each one.
            if (const Camera3D* camera = mesh->camera()) {
                manager.cameraPos() = camera->pos;
            }
            mGlassRenderer->renderMesh(*mesh, *data);
        }
    }
    manager.popTranslationMatrix();
    mQueue.clear();
}

} // namespace quellan
