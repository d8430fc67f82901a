/*
 * Packs boxes by a skyline: the tallest go first, each to the lowest place that its width allows.
 * Gaps beneath a box are given up. The corners come back in the order of the input, or nothing at
 * all once one box does not fit.
 */
#include "bake/toolbox/Packing.h"

#include <algorithm>
#include <numeric>

namespace quellan::bake {

namespace {

/// The lowest place at which a box of this width rests on the skyline, which holds the used height of each column.
std::optional<BoxPlace> lowestPlace(const std::vector<int>& skyline, int width) {
    std::optional<BoxPlace> best;
    for (int x = 0; x + width <= static_cast<int>(skyline.size()); ++x) {
        // Starts of level stretches are enough, as sliding a box left along its stretch cannot
        // raise it. Ties go to the leftmost place.
        const bool atStep = x == 0 || skyline[x] != skyline[x - 1];
        if (atStep) {
            const int y = *std::max_element(skyline.begin() + x, skyline.begin() + x + width);
            if (!best || y < best->y) {
                best = BoxPlace{x, y};
            }
        }
    }
    return best;
}

} // namespace

std::optional<std::vector<BoxPlace>> packBoxes(const std::vector<Extent>& boxes, Extent page) {
    std::vector<size_t> order(boxes.size());
    std::iota(order.begin(), order.end(), 0);
    // Stable, so equal heights keep their order and equal lists get equal places.
    std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) { return boxes[a].height > boxes[b].height; });

    std::vector<BoxPlace> corners(boxes.size());
    std::vector<int> skyline(static_cast<size_t>(page.width));
    for (const size_t index : order) {
        const Extent box = boxes[index];
        // At least 1, since max_element needs a column to read.
        const std::optional<BoxPlace> place = lowestPlace(skyline, std::max(box.width, 1));
        if (!place || place->y + box.height > page.height) {
            return std::nullopt;
        }
        std::fill_n(skyline.begin() + place->x, box.width, place->y + box.height);
        corners[index] = *place;
    }
    return corners;
}

} // namespace quellan::bake
