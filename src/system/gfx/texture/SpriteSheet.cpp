/*
 * Turns the region list of an atlas into named sub-textures that share one page, and finds them by
 * name or by prefix. The list is used up in setUp; until then lookups find nothing.
 */
#include "system/gfx/texture/SpriteSheet.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include "support/Text.h"
#include "system/gfx/texture/SubTexture2D.h"

namespace quellan {
namespace {

Rectangle rectangleOf(double x, double y, double width, double height) {
    return {x, y, width, height};
}

} // namespace

SpriteSheet::SpriteSheet(std::string name, Ref<Texture2D> page, AtlasFile atlas)
    : mName(std::move(name)), mPage(std::move(page)), mAtlas(std::move(atlas)) {}

void SpriteSheet::setUp() {
    BaseObject::setUp();
    // The size comes from the atlas, not from the page, so texture coordinates can be worked out
    // before the page has loaded.
    const Point pageSize{static_cast<double>(mAtlas.pageWidth), static_cast<double>(mAtlas.pageHeight)};
    for (const AtlasRegion& region : std::exchange(mAtlas.regions, {})) {
        // If a name occurs twice, the later region replaces the earlier one.
        mRegions[region.name] = make<SubTexture2D>(
            mPage, rectangleOf(region.x, region.y, region.width, region.height), region.name,
            rectangleOf(region.marginLeft, region.marginTop, region.originalWidth, region.originalHeight), pageSize);
    }
}

void SpriteSheet::onDispose() {
    killArray(mRegions);
    BaseObject::onDispose();
}

SubTexture2D* SpriteSheet::getTexture(std::string_view name) const {
    const auto found = mRegions.find(name);
    return found != mRegions.end() ? found->second.get() : nullptr;
}

std::vector<std::string> SpriteSheet::getNames(std::string_view prefix, std::vector<std::string> names) const {
    for (const auto& [name, region] : mRegions) {
        if (name.starts_with(prefix)) {
            names.push_back(name);
        }
    }
    // Names that differ only in case keep their order, and duplicates that came in with `names`
    // stay.
    std::ranges::stable_sort(names, {}, [](const std::string& name) { return toLowerCase(name); });
    return names;
}

} // namespace quellan
