/*
 * Puts a camera, a colour matrix or an alpha in force for a subtree, saving the earlier values for
 * the matching pop.
 */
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
    // With 0.5 in force, pushing 0.5 leaves and returns 0.25, whereas replaceAlpha would leave
    // 0.5.
    return mAlphaStack.current() *= alpha;
}

void RenderStacks::replaceAlpha(double alpha) {
    mAlphaStack.push();
    mAlphaStack.current() = alpha;
}

} // namespace quellan
