#pragma once

#include "system/UI/rendering/XUIRenderer.h"

namespace quellan {

/// The renderer of texts: it moves them sideways by whole pixels only, and filters glyphs for strong minification.
class XUIRendererText : public XUIRenderer {
public:
    using XUIRenderer::XUIRenderer;

protected:
    Ref<Program> getProgram() const override;
    Ref<XUIRenderer> makeSibling(BaseTexture* texture) const override;
};

} // namespace quellan
