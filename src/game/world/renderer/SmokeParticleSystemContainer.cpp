/*
 * Collects emitters with their matrices during a frame and draws them in the order in which they
 * were added, then forgets them, so an emitter has to be added again for each pass.
 */
#include "game/world/renderer/SmokeParticleSystemContainer.h"

#include "system/gfx/RenderManager.h"

namespace quellan {

RenderObject& SmokeParticleSystemContainer::add(RenderObject& emitter, const M3D& worldMatrix) {
    mQueue.push_back({&emitter, worldMatrix});
    return emitter;
}

void SmokeParticleSystemContainer::render() {
    RenderObject::render();
    RenderManager& manager = RenderManager::instance();
    manager.pushTranslationMatrix();
    for (const auto& [emitter, worldMatrix] : mQueue) {
        // The queue doesn't keep emitters alive.
        if (emitter) {
            manager.translationMatrix() = worldMatrix;
            emitter->draw();
        }
    }
    manager.popTranslationMatrix();
    mQueue.clear();
}

} // namespace quellan
