#include "system/gfx/mesh/MeshSlot.h"

#include <utility>

#include "system/gfx/mesh/MeshData.h"

namespace quellan {

void MeshSlot::setMesh(Ref<Mesh3D> mesh) {
    kill(mNext);
    mNext = registerObject(std::move(mesh));
    if (!mMesh || !mNext || mNext->loadAhead()) {
        showNext();
    }
}

void MeshSlot::showNext() {
    if (mMesh && mNext && mNext->meshData() && mNext->meshData()->failed()) {
        kill(mNext);
        return;
    }
    kill(mMesh);
    mMesh = std::exchange(mNext, nullptr);
    addRenderChild(mMesh);
    dispatchSimpleXEvent(REPLACED);
}

bool MeshSlot::loadAhead() {
    return (!mNext || mNext->loadAhead()) && Mesh3D::loadAhead();
}

void MeshSlot::preDraw() {
    if (mNext && mNext->loadAhead()) {
        showNext();
    }
    Mesh3D::preDraw();
}

} // namespace quellan
