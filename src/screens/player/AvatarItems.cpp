#include "screens/player/AvatarItems.h"

#include "system/UI/XLibraryManager.h"

#include <fmt/core.h>

#include <algorithm>

namespace quellan {

namespace {

constexpr int LAST_ITEM = 1000;
/// A slot's sprites may begin as late as this; after it, the first gap ends them.
constexpr int LATEST_START = 2;

} // namespace

std::string AvatarItems::spriteName(int slot, int item) {
    return fmt::format("Av{:02}{:02}", slot, item);
}

void AvatarItems::probe() {
    for (int slot = MOUTH; slot < NUM_SLOTS; ++slot) {
        probeSlot(slot);
    }
    mItemsMax[HEAD] = NUM_SKINS - 1;
}

void AvatarItems::probeSlot(int slot) {
    mItemsMin[slot] = LATEST_START;
    mItemsMax[slot] = 0;
    for (int item = 0; item <= LAST_ITEM; ++item) {
        if (XLibraryManager::instance().getAsset(spriteName(slot, item))) {
            mItemsMin[slot] = std::min(mItemsMin[slot], item);
            mItemsMax[slot] = item;
        } else if (item >= LATEST_START) {
            break;
        }
    }
}

} // namespace quellan
