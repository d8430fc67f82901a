// The renderer of texts: it keeps glyphs in step with the pixel grid, and filters them for strong minification.
#pragma once

#include "system/UI/rendering/XUIRenderer.h"

namespace quellan {

class XUIRendererText : public XUIRenderer {
public:
    using XUIRenderer::XUIRenderer;

protected:
    Ref<Program> getProgram() const override;
    Ref<XUIRenderer> makeSibling(BaseTexture* texture) const override;
};

} // namespace quellan
