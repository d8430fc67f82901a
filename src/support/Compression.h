#pragma once

#include <cstddef>

#include "support/Bytes.h"

namespace quellan {

/// The bytes as a zlib stream. The level runs from 1 (quick) to 12 (small).
Bytes compress(ByteView bytes, int level = 6);

/// The content of a zlib stream. Throws `FormatError` when the stream is damaged or holds more than `limit` bytes.
/// A good guess at the size, rather too large than too small, saves a second attempt.
Bytes uncompress(ByteView stream, std::size_t sizeGuess = 0, std::size_t limit = 256 << 20);

} // namespace quellan
