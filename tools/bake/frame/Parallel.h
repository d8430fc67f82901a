#pragma once

#include <functional>

namespace quellan::bake {

/// Calls `work` with 0 to count - 1, spread over the cores. When calls throw, the error of the lowest index is thrown
/// on after all have ended, so the report does not depend on timing.
void parallelFor(int count, const std::function<void(int)>& work);

} // namespace quellan::bake
