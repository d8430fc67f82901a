#include "screens/guild/EmblemLayers.h"

#include <cstdint>

#include "system/UI/XLibrary.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr int INDEX_DIGITS = 2;
constexpr int MOST_SPRITES = 1000;

} // namespace

std::string EmblemLayers::spriteName(int layer, int index) {
    return std::string(PREFIXES.at(layer)) + Utils::ndigits(index, INDEX_DIGITS);
}

void EmblemLayers::countSprites(const XLibrary& library) {
    for (int layer = 0; layer < COUNT; ++layer) {
        int found = 0;
        while (found < MOST_SPRITES && library.getAsset(spriteName(layer, found))) {
            ++found;
        }
        mAmounts[layer] = found;
    }
}

int EmblemLayers::wrap(int layer, std::int64_t index) const {
    const std::int64_t count = amount(layer);
    return count > 0 ? static_cast<int>((index % count + count) % count) : 0;
}

} // namespace quellan
