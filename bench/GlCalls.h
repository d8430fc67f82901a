#pragma once

#include <cstddef>

namespace quellan::bench {

/// How often this process has called OpenGL.
std::size_t glCallCount();

} // namespace quellan::bench
