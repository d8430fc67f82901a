/*
 * Packs sprites onto one page and writes the page with its list of regions. Each sprite is first
 * reduced to the region worth storing, then padded to a cell; the cells are tried on growing pages
 * until one takes them all, and only then are pixels copied. Regions, cells and corners are
 * parallel lists in the order of the sprites, so one index must mean the same sprite in all three.
 */
#include "bake/toolbox/Atlas.h"

#include <fmt/core.h>

#include <algorithm>
#include <bit>
#include <filesystem>
#include <stdexcept>
#include <utility>

#include "bake/toolbox/Packing.h"

namespace quellan::bake {

namespace {

// A power of two, so the doubling in nextLarger and the bit_ceil in heightFor give sides that
// encodeTexture accepts.
constexpr int MIN_SIDE = 64;

/// The part of a sprite that has to be stored, as a region without a place on the page yet. A trimmed one keeps to the
/// grid of the smallest clean mip level, with one clear texel of that around it, so every level filters as before.
AtlasRegion regionOf(const Sprite& sprite, int border, Margins margins) {
    const Image& image = sprite.image;
    // The bounds start inside out. If margins are kept, or no pixel is visible, `left` stays
    // greater than `right` and the region remains the whole image.
    int left = image.width();
    int top = image.height();
    int right = 0;
    int bottom = 0;
    for (int y = 0; margins == Margins::Trim && y < image.height(); ++y) {
        for (int x = 0; x < image.width(); ++x) {
            if (image.at(x, y).a > 0) {
                left = std::min(left, x);
                top = std::min(top, y);
                right = std::max(right, x);
                bottom = std::max(bottom, y);
            }
        }
    }
    AtlasRegion region{sprite.name, 0, 0, image.width(), image.height(), image.width(), image.height()};
    if (left <= right) {
        // With border 4 in an image 64 wide and visible columns 13 to 30, the margin is (3 - 1) *
        // 4 = 8 and the right end (7 + 2) * 4 = 36, so columns 8 to 35 are stored. The clamps to 0
        // and to the image size apply where no clear texels are left to take.
        const int step = std::max(border, 1);
        region.marginLeft = std::max((left / step - 1) * step, 0);
        region.marginTop = std::max((top / step - 1) * step, 0);
        region.width = std::min((right / step + 2) * step, image.width()) - region.marginLeft;
        region.height = std::min((bottom / step + 2) * step, image.height()) - region.marginTop;
    }
    return region;
}

// Adds the border on both sides and rounds up to a multiple of it: 30 wide with border 4 becomes
// 38, then 40. As cells are stacked from 0, their corners land on multiples too. The step is at
// least 1 because a border of 0 would divide by zero.
Extent cellOf(const AtlasRegion& region, int border) {
    const int step = std::max(border, 1);
    const auto padded = [&](int side) { return (side + 2 * border + step - 1) / step * step; };
    return {padded(region.width), padded(region.height)};
}

// Goes 64 x 64, 128 x 64, 128 x 128, 256 x 128 and so on. The height never passes the width, so
// the loop in Atlas::pack needs to test the width alone.
Extent nextLarger(Extent page) {
    return page.height < page.width ? Extent{page.width, page.width} : Extent{page.width * 2, page.height};
}

/// A few wide sprites leave most of the page below them empty.
int heightFor(const std::vector<Extent>& cells, const std::vector<BoxPlace>& corners) {
    int bottom = MIN_SIDE;
    for (size_t i = 0; i < cells.size(); ++i) {
        bottom = std::max(bottom, corners[i].y + cells[i].height);
    }
    // Rounds 70 up to 128. The result cannot exceed the page that was tried, whose height is
    // itself a power of two of at least MIN_SIDE.
    return static_cast<int>(std::bit_ceil<unsigned>(bottom));
}

} // namespace

Atlas Atlas::pack(const std::vector<Sprite>& sprites, int border, Margins margins) {
    std::vector<AtlasRegion> regions;
    std::vector<Extent> cells;
    cells.reserve(sprites.size());
    for (const Sprite& sprite : sprites) {
        cells.push_back(cellOf(regions.emplace_back(regionOf(sprite, border, margins)), border));
    }
    for (Extent size{MIN_SIDE, MIN_SIDE}; size.width <= MAX_SIDE; size = nextLarger(size)) {
        const auto corners = packBoxes(cells, size);
        if (!corners) {
            continue;
        }
        size.height = heightFor(cells, *corners);
        // The regions can be moved out inside the loop because this pass does not go on to another
        // page size.
        Atlas atlas{{"", size.width, size.height, std::move(regions)}, Image(size.width, size.height)};
        for (size_t i = 0; i < sprites.size(); ++i) {
            AtlasRegion& region = atlas.file.regions[i];
            // The region begins `border` texels inside its cell, which leaves room for the edge
            // pixels that paste repeats around it.
            region.x = (*corners)[i].x + border;
            region.y = (*corners)[i].y + border;
            atlas.page.paste(sprites[i].image.cropped(region.marginLeft, region.marginTop, region.width, region.height),
                             region.x, region.y, border);
        }
        return atlas;
    }
    throw std::runtime_error(
        fmt::format("{} sprites do not fit a page of {} x {}", sprites.size(), MAX_SIDE, MAX_SIDE));
}

void Atlas::write(const Workbench& bench, const std::string& path, const TextureOptions& options) const {
    // A copy, since the page name follows from the path and the atlas itself stays unchanged.
    AtlasFile named = file;
    named.pageName = std::filesystem::path(path).filename().replace_extension(".png");
    bench.write(path, writeAtlasFile(named));
    bench.write(std::filesystem::path(path).replace_extension(".atf"), encodeTexture(page, options));
}

} // namespace quellan::bake
