/*
 * Fills one row of numbered buttons with the goods of an era and reports clicks on them. On set-up
 * each good of the era is matched to its group and takes that group's next free slot. The good is
 * stored as the button's data, which a click later sends on as the SELECT event.
 */
#include "screens/tools/GoodContainer.h"

#include <algorithm>
#include <array>
#include <cstddef>
#include <string_view>

#include "game/utils/GoodUtils.h"
#include "support/Numbered.h"
#include "system/UI/XButton.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

constexpr std::string_view SLOT_PREFIX = "uiBtGood";

struct GroupSlots {
    GoodGroupType group;
    std::array<int, 4> slots;
    std::size_t used = 0;
};

// The slots of a group are filled in the order listed, so the second liquid good goes to button 4.
constexpr std::array<GroupSlots, 3> EMPTY_SLOTS{{{GoodGroupType::SOLID, {5, 6, 11, 12}},
                                                 {GoodGroupType::LIQUID, {3, 4, 9, 10}},
                                                 {GoodGroupType::GAS, {1, 2, 7, 8}}}};

} // namespace

GoodContainer::GoodContainer(XLibrary* context, int era)
    : XContainer(context, templateLayout(era == 0 ? "tGoodContainerBig" : "tGoodContainer")), mEra(era) {}

void GoodContainer::setUp() {
    XContainer::setUp();
    setText("uiTxtPhase", Loca::translate("SID_PHASE_X", {Loca::number(mEra + 1)}));

    // A copy, because the loop counts up `used` and each row has to start from zero.
    auto groups = EMPTY_SLOTS;
    // Ids run on from era to era: with 4 goods up to the previous era and 8 up to this one, the
    // row shows 5 to 8.
    for (int id = GoodUtils::countGoodsUpTo(mEra - 1) + 1; id <= GoodUtils::countGoodsUpTo(mEra); ++id) {
        const GoodType good{id};
        const auto group = std::ranges::find(groups, GoodUtils::getGoodGroup(good), &GroupSlots::group);
        // A good of another group, or a fifth one of the same group, gets no button.
        if (group != groups.end() && group->used < group->slots.size()) {
            fillSlot(group->slots[group->used++], good);
        }
    }
}

void GoodContainer::fillSlot(int slot, GoodType good) {
    if (XButton* button = findButton(numbered(SLOT_PREFIX, slot))) {
        button->setImage(GoodUtils::getIcon(good));
        button->setTooltip(GoodUtils::getName(good) + "\n" + GoodUtils::getGoodGroupName(good));
        button->setData(good);
    }
}

void GoodContainer::onButtonClick(XButton& button) {
    if (button.name().starts_with(SLOT_PREFIX)) {
        dispatchSimpleXEvent(SELECT, button.data());
    }
    XContainer::onButtonClick(button);
}

} // namespace quellan
