#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "platform/Picture.h"
#include "support/Geometry.h"

namespace quellan::test {

/// Something that has appeared on the screen, learnt from pictures so that it can be recognised in others.
class Sight {
public:
    /// Takes the pixels of the area that differ from `before` and are alike in all of `after`, which leaves out both
    /// the background and what is animated. Throws when too few are left to tell anything by.
    Sight(const Rectangle& area, const platform::Picture& before, std::span<const platform::Picture> after);

    /// The share of its pixels that the picture shows, from 0 to 1.
    double shareIn(const platform::Picture& picture) const;
    bool isIn(const platform::Picture& picture) const { return shareIn(picture) > 0.9; }

private:
    struct Pixel {
        int x;
        int y;
        std::uint32_t argb;
    };

    std::vector<Pixel> mPixels;
};

} // namespace quellan::test
