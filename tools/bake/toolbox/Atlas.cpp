#include "bake/toolbox/Atlas.h"

#include "bake/toolbox/Packing.h"

namespace quellan::bake {

namespace {

constexpr int MIN_SIDE = 64;

Extent cellOf(const Image& image, int border) {
    const int step = std::max(border, 1);
    const auto padded = [&](int side) { return (side + 2 * border + step - 1) / step * step; };
    return {padded(image.width()), padded(image.height())};
}

Extent nextLarger(Extent page) {
    return page.height < page.width ? Extent{page.width, page.width} : Extent{page.width * 2, page.height};
}

} // namespace

Atlas Atlas::pack(const std::vector<Sprite>& sprites, int border) {
    std::vector<Extent> cells;
    for (const Sprite& sprite : sprites) {
        cells.push_back(cellOf(sprite.image, border));
    }
    for (Extent size{MIN_SIDE, MIN_SIDE}; size.width <= MAX_SIDE; size = nextLarger(size)) {
        const auto corners = packBoxes(cells, size);
        if (!corners) {
            continue;
        }
        Atlas atlas{{"", size.width, size.height, {}}, Image(size.width, size.height)};
        for (size_t i = 0; i < sprites.size(); ++i) {
            const auto& [name, image] = sprites[i];
            const int x = (*corners)[i].x + border;
            const int y = (*corners)[i].y + border;
            atlas.page.paste(image, x, y, border);
            atlas.file.regions.push_back({name, x, y, image.width(), image.height(), image.width(), image.height()});
        }
        return atlas;
    }
    throw std::runtime_error(
        fmt::format("{} sprites do not fit a page of {} x {}", sprites.size(), MAX_SIDE, MAX_SIDE));
}

void Atlas::write(const Workbench& bench, const std::string& path, const TextureOptions& options) const {
    AtlasFile named = file;
    named.pageName = std::filesystem::path(path).filename().replace_extension(".png");
    bench.write(path, writeAtlasFile(named));
    bench.write(std::filesystem::path(path).replace_extension(".atf"), encodeTexture(page, options));
}

} // namespace quellan::bake
