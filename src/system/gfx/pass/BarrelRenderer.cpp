#include "system/gfx/pass/BarrelRenderer.h"

#include "system/gfx/Pass.h"
#include "system/utils/Globals.h"

namespace quellan {
namespace {

/// From the middle of the screen to the middle of an eye, in clip units.
constexpr double EYE_SHIFT = 0.425;

} // namespace

void BarrelRenderer::create() {
    QuadRenderer::create();
    mProgram = Programs::get("system/gfx/pass/barrel.vert", "system/gfx/pass/barrel.frag");
}

void BarrelRenderer::setLeft(bool left) {
    mLeft = left;
    Globals::instance().setValue("rightEye", !left);
}

void BarrelRenderer::draw() {
    if (tex() != nullptr) {
        setVertexConstants(4, mLeft ? EYE_SHIFT : -EYE_SHIFT);
        drawQuad();
    }
}

} // namespace quellan
