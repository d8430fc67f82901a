#include "system/gfx/GpuMessages.h"

#include "platform/gpu/GpuContext.h"

namespace quellan {

void reportRefusedGpu(const platform::GpuDescription&) {
    // PENDING(SystemMessage): gfx connects these three, with TrackingManager, BaseApp::logData and InputManager
}

void showGpuRecreationMessage() {}

void hideGpuMessage() {}

} // namespace quellan
