/*
 * Shows one ingredient as an icon and a label, both looked up by its kind, with a button to tick
 * it off. Ticking off changes only the look of the row and its button. No state is stored and
 * nobody is told, so a new row starts unticked.
 */
#include "screens/habitat/ItemIngredientContainer.h"

#include <array>
#include <cstdint>
#include <string_view>

#include "system/UI/XButton.h"
#include "system/UI/XLibrary.h"

namespace quellan {
namespace {

struct Look {
    std::string_view icon;
    std::string_view label;
};

/// In the order of the kinds.
constexpr std::array<Look, 6> LOOKS{{
    {"icon_white_microscope", "SID_RESEARCH_POINTS"},
    {"icon_white_mdollar", "SID_MONEY"},
    {"icon_white_tritium", "SID_MTX"},
    {"icon_white_laf", "SID_FREE_TICKET"},
    {"icon_white_plugin", "SID_PLUGIN"},
    {"icon_white_terra", "SID_POINTS"},
}};

constexpr std::uint32_t TICKED_COLOR = 0xFFFF00;

} // namespace

ItemIngredientContainer::ItemIngredientContainer(XLibrary* context, Ingredient kind)
    : XContainer(context, templateLayout("tIngredient")), mKind(kind) {}

void ItemIngredientContainer::setUp() {
    XContainer::setUp();
    // The kinds count from 1 and the table from 0. A kind beyond the table makes at() throw, so a
    // new kind needs an entry there.
    const Look& look = LOOKS.at(enumValue(mKind) - 1);
    setImage("uiImgIcon", look.icon);
    setText("uiTxtType", look.label);
    onClick("uiBtAddIngredient", &ItemIngredientContainer::tickOff);
}

void ItemIngredientContainer::tickOff(XButton& button) {
    button.applyTemplate("tGray");
    button.setEnabled(false);
    setVisible("uiImgOk", true);
    setTextColor("uiTxtAmount", TICKED_COLOR);
}

} // namespace quellan
