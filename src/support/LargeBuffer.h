#pragma once

#include <cstddef>
#include <span>

#include "support/Bytes.h"

namespace quellan {

/// That many zeros, in huge pages if it is large. For a map or an atlas, faulting ordinary pages in one by one takes
/// longer than reading or inflating the file.
Bytes makeLargeBuffer(std::size_t size);

/// Hands the whole pages of a stretch of heap that holds only zeros back to the system. They go on reading as zeros,
/// and take up memory again only when they are written.
void releaseZeroPages(std::span<const std::byte> zeros);

} // namespace quellan
