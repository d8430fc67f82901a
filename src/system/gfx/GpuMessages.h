#pragma once

// What the player, and the makers, are told when the GPU fails them.

namespace quellan {

namespace platform {
struct GpuDescription;
}

/// Shows the reason in the system message, and sends it to the analytics and the client log.
void reportRefusedGpu(const platform::GpuDescription& description);
void showGpuRecreationMessage();

} // namespace quellan
