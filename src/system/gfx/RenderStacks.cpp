#include "system/gfx/RenderStacks.h"

#include "system/math/Camera3D.h"

namespace quellan {

void RenderStacks::pushCamera(const Camera3D& camera) {
    pushView();
    pushProjection();
    pushViewProjection();
    viewMatrix() = camera.viewMatrix();
    projectionMatrix() = camera.projectionMatrix();
    viewProjectionMatrix() = viewMatrix() * projectionMatrix();
    mCameraPos = camera.pos;
}

void RenderStacks::popCamera() {
    popView();
    popProjection();
    popViewProjection();
}

M3D& RenderStacks::applyColorMatrix(const M3D& matrix) {
    pushColorMatrix();
    return colorMatrix().prepend(matrix);
}

double RenderStacks::pushAlpha(double alpha) {
    mAlphaStack.push();
    return mAlphaStack.current() *= alpha;
}

void RenderStacks::replaceAlpha(double alpha) {
    mAlphaStack.push();
    mAlphaStack.current() = alpha;
}

RenderStacks::StackDepths RenderStacks::stackDepths() const {
    return {mView.depth(),        mProjection.depth(), mViewProjection.depth(),
            mTranslation.depth(), mColor.depth(),      mAlphaStack.depth()};
}

void RenderStacks::popStacksTo(const StackDepths& depths) {
    mView.popTo(depths[0]);
    mProjection.popTo(depths[1]);
    mViewProjection.popTo(depths[2]);
    mTranslation.popTo(depths[3]);
    mColor.popTo(depths[4]);
    mAlphaStack.popTo(depths[5]);
}

} // namespace quellan
