#pragma once

#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

#include <array>
#include <string>

namespace quellan {

/// The slots of an avatar, and the range of item ids that the loaded sprites offer for each.
class AvatarItems : public BaseObject, public Singleton<AvatarItems> {
public:
    enum Slot { HEAD, MOUTH, HELMET, ANTENNA, ARMOR, NUM_SLOTS };
    static constexpr int NUM_SKINS = 5;

    static std::string spriteName(int slot, int item);

    void probe();

    /// Above 0 where the id 0 means "no item", and also for a slot without any sprite.
    int lowest(int slot) const { return mItemsMin.at(slot); }
    int highest(int slot) const { return mItemsMax.at(slot); }

protected:
    void setUp() override { probe(); }

private:
    void probeSlot(int slot);

    std::array<int, NUM_SLOTS> mItemsMin{};
    std::array<int, NUM_SLOTS> mItemsMax{};
};

} // namespace quellan
