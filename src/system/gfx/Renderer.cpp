/*
 * Gives a pass its life cycle: set-up calls create once, textures are noted as the pass asks for
 * them, and loadAhead asks those and the children to load. Disposal takes the buffers and the
 * program along, but leaves the textures alone.
 */
#include "system/gfx/Renderer.h"

#include <algorithm>
#include <initializer_list>
#include <string_view>

#include "system/gfx/Pass.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/load/LoadingManager.h"

namespace quellan {

void Renderer::setUp() {
    RenderObject::setUp();
    create();
}

void Renderer::upload() {
    if (mVertexBuffer) {
        mVertexBuffer->gpuVertexBuffer();
    }
    if (mIndexBuffer) {
        mIndexBuffer->gpuIndexBuffer();
    }
}

Ref<Texture2D> Renderer::loadTexture(std::string_view path) {
    Ref<Texture2D> texture = LoadingManager::instance().getTexture(path);
    drawWith(texture);
    return texture;
}

void Renderer::drawWith(BaseTexture* texture) {
    // Each texture is noted once, however often a pass names it.
    if (std::ranges::find(mDrawnWith, texture, &Weak<BaseTexture>::get) == mDrawnWith.end()) {
        mDrawnWith.emplace_back(texture);
    }
}

bool Renderer::loadAhead() {
    bool complete = RenderObject::loadAhead();
    for (BaseTexture* texture : mDrawnWith) {
        // A texture that is gone counts as complete. The call stands before the flag so that every
        // remaining texture is asked.
        complete = (!texture || texture->loadAhead()) && complete;
    }
    return complete;
}

GpuContext& Renderer::gpuContext() {
    return RenderManager::instance().gpuContext();
}

void Renderer::onDispose() {
    // They stay reachable, and draw nothing, in case the pass is disposed in the middle of its draw.
    for (BaseObject* part :
         std::initializer_list<BaseObject*>{mVertexBuffer.get(), mIndexBuffer.get(), mProgram.get()}) {
        // A pass need not have built all three.
        if (part != nullptr) {
            part->dispose();
        }
    }
    RenderObject::onDispose();
}

} // namespace quellan
