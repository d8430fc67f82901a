/*
 * Walks the render tree: draw puts the node's own camera in force around its children, and each
 * child goes through the manager's drawNode, which confines an error to it. The parent's list and
 * the child's link back are separate records, which adding and removeFromRenderParent keep in
 * step.
 */
#include "system/gfx/RenderObject.h"

#include <limits>
#include <utility>

#include "system/gfx/RenderManager.h"

namespace quellan {

void RenderObject::draw() {
    preDraw();
    render();
    postDraw();
}

void RenderObject::preDraw() {
    mCameraPushed = mCamera != nullptr;
    if (mCameraPushed) {
        RenderManager::instance().pushCamera(*mCamera);
    }
}

void RenderObject::render() {
    mChildren.forEach([](RenderObject& child) { RenderManager::instance().drawNode(child); });
}

bool RenderObject::loadAhead() {
    bool complete = true;
    // The child is asked before the flag is tested, so one unfinished child does not stop its
    // later siblings from being asked to load.
    mChildren.forEach([&](RenderObject& child) { complete = child.loadAhead() && complete; });
    return complete;
}

void RenderObject::postDraw() {
    if (std::exchange(mCameraPushed, false)) {
        RenderManager::instance().popCamera();
    }
}

void RenderObject::addRenderChild(RenderObject* child) {
    addRenderChildAt(child, std::numeric_limits<int>::max());
}

void RenderObject::addRenderChildAt(RenderObject* child, int index) {
    if (child != nullptr && child->valid() && valid()) {
        child->removeFromRenderParent();
        mChildren.insert(index, child);
        child->setRendererParent(this);
    }
}

void RenderObject::removeFromRenderParent() {
    if (mRendererParent) {
        mRendererParent->removeRenderChild(this);
    }
    // Removing from the list leaves this link alone, so it is cleared here.
    mRendererParent = nullptr;
}

Camera3D* RenderObject::camera() const {
    std::shared_ptr<Camera3D>& shared = RenderManager::instance().mSharedCamera;
    if (mCamera) {
        shared = mCamera;
    }
    return shared.get();
}

void RenderObject::onDispose() {
    removeAllRenderChildren();
    removeFromRenderParent();
    XEventDispatcher::onDispose();
}

} // namespace quellan
