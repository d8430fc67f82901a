/*
 * Learns the look of something new on the screen as a list of pixels and later counts how many of
 * them another picture shows. The constructor is strict about which pixels it keeps, while
 * shareIn() allows more deviation.
 */
#include "Sight.h"

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <stdexcept>

#include "support/Numbers.h"

namespace quellan::test {
namespace {

constexpr int TOLERANCE = 20;
constexpr std::size_t MIN_PIXELS = 100;

// The largest difference among the three lower bytes; the top one, alpha, is ignored. 0x102030
// against 0x102838 gives 8.
int difference(std::uint32_t a, std::uint32_t b) {
    const auto inChannel = [&](int shift) { return std::abs(int(a >> shift & 0xFF) - int(b >> shift & 0xFF)); };
    return std::max({inChannel(0), inChannel(8), inChannel(16)});
}

} // namespace

Sight::Sight(const Rectangle& area, const platform::Picture& before, std::span<const platform::Picture> after) {
    for (int y = toInt(area.y); y < area.y + area.height; ++y) {
        for (int x = toInt(area.x); x < area.x + area.width; ++x) {
            const std::uint32_t argb = after.front().argbAt(x, y);
            const auto showsIt = [&](const auto& picture) { return difference(picture.argbAt(x, y), argb) <= 2; };
            // A pixel must differ from before by more than 40, yet by at most 2 among the later
            // pictures.
            if (difference(before.argbAt(x, y), argb) > 2 * TOLERANCE && std::ranges::all_of(after, showsIt)) {
                mPixels.push_back({x, y, argb});
            }
        }
    }
    if (mPixels.size() < MIN_PIXELS) {
        throw std::runtime_error("Nothing has appeared there that stands still");
    }
}

double Sight::shareIn(const platform::Picture& picture) const {
    const auto isShown = [&](const Pixel& pixel) {
        return difference(picture.argbAt(pixel.x, pixel.y), pixel.argb) <= TOLERANCE;
    };
    // The constructor refuses fewer than 100 pixels, so this never divides by zero.
    return static_cast<double>(std::ranges::count_if(mPixels, isShown)) / static_cast<double>(mPixels.size());
}

} // namespace quellan::test
