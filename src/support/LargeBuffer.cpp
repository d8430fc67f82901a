#include "support/LargeBuffer.h"

#include <sys/mman.h>
#include <unistd.h>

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

void releaseZeroPages(std::span<const std::byte> zeros) {
    const auto page = static_cast<std::size_t>(getpagesize());
    void* start = const_cast<std::byte*>(zeros.data());
    if (std::size_t room = zeros.size(); std::align(page, page, start, room)) {
        madvise(start, room - room % page, MADV_DONTNEED);
    }
}

} // namespace quellan
