#pragma once

#include <string_view>

#include "system/UI/rendering/XUIRenderer.h"

namespace quellan {

/// Shows the 3D scene behind its element, shifted by the red and green of the element's picture, like rippled glass.
class XUIRendererRT : public XUIRenderer {
public:
    /// What a layout writes as "rendererClass".
    static constexpr std::string_view CLASS_NAME = "system.UI.rendering::XUIRendererRT";

    using XUIRenderer::XUIRenderer;

    /// Stays, with its quads.
    Ref<XUIRenderer> replace(BaseTexture* texture) override;

protected:
    Ref<Program> getProgram() const override;
    void applyProgram() override;
};

} // namespace quellan
