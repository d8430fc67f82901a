#include "support/LargeBuffer.h"

#include <sys/mman.h>

#include <memory>

namespace quellan {

Bytes makeLargeBuffer(std::size_t size) {
    Bytes bytes;
    bytes.reserve(size);
#ifdef MADV_HUGEPAGE
    constexpr std::size_t HUGE_PAGE = 2 << 20;
    void* start = bytes.data();
    if (std::size_t room = size; std::align(HUGE_PAGE, HUGE_PAGE, start, room)) {
        madvise(start, room - room % HUGE_PAGE, MADV_HUGEPAGE); // Only a hint: it may well be refused.
    }
#endif
    bytes.resize(size);
    return bytes;
}

} // namespace quellan
