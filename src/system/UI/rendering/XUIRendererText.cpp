#include "system/UI/rendering/XUIRendererText.h"

#include "system/gfx/Pass.h"

namespace quellan {

Ref<Program> XUIRendererText::getProgram() const {
    return Programs::get(Shader(VERTEX_SHADER, {"SNAP_TO_PIXELS"}), "system/UI/rendering/text.frag");
}

Ref<XUIRenderer> XUIRendererText::makeSibling(BaseTexture* texture) const {
    return make<XUIRendererText>(texture);
}

} // namespace quellan
