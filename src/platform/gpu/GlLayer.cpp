/*
 * Joins the OpenGL back end to the general GPU layer. The layer receives a factory that makes a
 * surface for the window and, from its description, either a working GlContext or a plain
 * GpuContext that carries the refusal.
 */
#include "platform/gpu/GlLayer.h"

#include <utility>

#include "platform/gpu/gl/GlContext.h"
#include "platform/gpu/gl/GlSurface.h"

namespace quellan::platform {

std::unique_ptr<GpuLayer> makeGlLayer(std::shared_ptr<Window> window, GpuProfile profile) {
    return std::make_unique<GpuLayer>([window = std::move(window), profile]() -> std::shared_ptr<GpuContext> {
        auto surface = std::make_unique<GlSurface>(window);
        // Read before the surface is moved into the context.
        GpuDescription description = surface->describe();
        description.profile = profile;
        if (description.refusal != GpuRefusal::NONE) {
            return std::make_shared<GpuContext>(std::move(description));
        }
        return std::make_shared<GlContext>(std::move(surface), std::move(description));
    });
}

void discardPixels(GpuContext& context, bool discard) {
    // The cast gives null for other back ends, which are then left alone, as is a lost context.
    if (auto* gl = dynamic_cast<GlContext*>(&context); gl && !gl->isLost()) {
        gl->discardPixels(discard);
    }
}

} // namespace quellan::platform
