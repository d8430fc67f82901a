#pragma once

#include "platform/device/DeviceFacts.h"

#include <cstddef>

namespace quellan::platform {

/// The facts of this machine and of one of its displays. SDL's video must be running.
DeviceFacts readDesktopFacts(int display);

/// The bytes of this process that are in main memory.
std::size_t memoryInUse();

} // namespace quellan::platform
