#pragma once

#include "support/Bytes.h"

namespace quellan {

/// That many zeros, in huge pages if it is large. For a map or an atlas, faulting ordinary pages in one by one takes
/// longer than reading or inflating the file.
Bytes makeLargeBuffer(std::size_t size);

} // namespace quellan
