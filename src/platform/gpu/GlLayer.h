#pragma once

#include <memory>

#include "platform/gpu/GpuLayer.h"

namespace quellan::platform {

class Window;

/// A layer on the OpenGL ES 3.0 back end. For a window without a screen it draws off screen, and its pictures can
/// only be read back. Without a driver, or with one that is too old, its context is a refused one.
std::unique_ptr<GpuLayer> makeGlLayer(std::shared_ptr<Window> window, GpuProfile profile = GpuProfile::STANDARD);

/// While this is on, an OpenGL context does all its work but the filling of pixels. Other contexts ignore it.
void discardPixels(GpuContext& context, bool discard);

} // namespace quellan::platform
