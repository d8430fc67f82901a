#include "system/gfx/Renderer.h"

#include <initializer_list>

#include "system/gfx/Pass.h"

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

GpuContext& Renderer::gpuContext() {
    return RenderManager::instance().gpuContext();
}

void Renderer::onDispose() {
    // They stay reachable, and draw nothing, in case the pass is disposed in the middle of its draw.
    for (BaseObject* part :
         std::initializer_list<BaseObject*>{mVertexBuffer.get(), mIndexBuffer.get(), mProgram.get()}) {
        if (part != nullptr) {
            part->dispose();
        }
    }
    RenderObject::onDispose();
}

} // namespace quellan
