#pragma once

#include <optional>
#include <vector>

namespace quellan::bake {

struct Extent {
    int width = 0;
    int height = 0;
};

struct BoxPlace {
    int x = 0;
    int y = 0;
};

/// Places boxes on a page without overlap, and gives their top-left corners in the order of the boxes; nothing when
/// they do not fit. The same sizes always give the same places.
std::optional<std::vector<BoxPlace>> packBoxes(const std::vector<Extent>& boxes, Extent page);

} // namespace quellan::bake
