#include "system/UI/rendering/XUIRendererRT.h"

#include "system/gfx/Pass.h"
#include "system/gfx/texture/RenderTexture.h"

namespace quellan {

namespace {

constexpr int DISTORTION_REGISTER = 5;
constexpr double NEUTRAL_GREY = 0.5;
/// In view sizes, from black to white.
constexpr double SHIFT_RANGE = 0.02;

} // namespace

Ref<XUIRenderer> XUIRendererRT::replace(BaseTexture* texture) {
    setTexture(texture);
    return this;
}

Ref<Program> XUIRendererRT::getProgram() const {
    return Programs::get(VERTEX_SHADER, "system/UI/rendering/refraction.frag");
}

void XUIRendererRT::applyProgram() {
    setFragmentConstants(DISTORTION_REGISTER, NEUTRAL_GREY, SHIFT_RANGE);
    mProgram->apply(texture(), RenderManager::instance().renderTarget());
}

} // namespace quellan
