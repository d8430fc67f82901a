#pragma once

#include <memory>

#include "platform/gpu/GpuLayer.h"

struct SDL_Window;

/// The OpenGL ES 3.0 back end.
namespace quellan::platform {

/// Call before making a window with SDL_WINDOW_OPENGL: SDL picks the driver and the pixel format then.
void requestGlAttributes();

/// The window must outlive the layer. Without a window, or a driver for it, the context is a refused one.
std::unique_ptr<GpuLayer> makeGlLayer(SDL_Window* window, GpuProfile profile = GpuProfile::STANDARD);

/// A layer that needs no display, for tests and tools: its pictures can only be read back.
std::unique_ptr<GpuLayer> makeOffscreenGlLayer(GpuProfile profile = GpuProfile::STANDARD);

} // namespace quellan::platform
