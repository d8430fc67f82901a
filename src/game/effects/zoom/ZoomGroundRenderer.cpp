#include "game/effects/zoom/ZoomGroundRenderer.h"

#include "game/effects/QuadBatch.h"
#include "system/gfx/texture/Texture2D.h"

namespace quellan {

void ZoomGroundRenderer::create() {
    BillboardRenderer::create();
    mProgram = Programs::get(Shader(VERTEX_SHADER, {"ON_GROUND"}), TINTED_SHADER);
    setTex(loadTexture("compress/dotted_circle.atf"));
}

} // namespace quellan
