/*
 * Fills a recipe column with a transporter attribute and some ingredients, both drawn at random
 * during setUp. The arrows then turn through the attributes in a ring, while the ingredients stay
 * as drawn.
 */
#include "screens/habitat/ItemRecipeContainer.h"

#include <fmt/core.h>

#include <string_view>
#include <vector>

#include "enums/TransporterAttributeType.h"
#include "screens/habitat/ItemIngredientContainer.h"
#include "support/Text.h"
#include "system/UI/XLibrary.h"
#include "system/UI/XList.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr int ATTRIBUTES = 4;
constexpr int INGREDIENTS = 3;

} // namespace

ItemRecipeContainer::ItemRecipeContainer(XLibrary* context, int recipe)
    : XContainer(context, templateLayout("tContainer")), mRecipe(recipe) {}

void ItemRecipeContainer::setUp() {
    XContainer::setUp();
    onClick("uiBtPrevious", [this] { flip(-1); });
    onClick("uiBtNext", [this] { flip(1); });
    // Flipping from index 0 by a random amount picks the first attribute and fills its icons and
    // text in the same call.
    flip(toInt(Utils::random() * ATTRIBUTES));
    addIngredients();
}

void ItemRecipeContainer::addIngredients() {
    using enum Ingredient;
    std::vector kinds{RESEARCH, MONEY, MTX, FREE_TICKET, ITEM, TERRAPOINTS};
    Utils::shuffleArray(kinds);
    for (int i = 1; i <= INGREDIENTS; ++i) {
        // Taking the rows from the end of the shuffled list, at indexes 5, 4 and 3, means that no
        // kind appears twice in a recipe.
        const auto row = make<ItemIngredientContainer>(&context(), kinds[kinds.size() - i]);
        row->setVisible("uiImgLine1", i < INGREDIENTS);
        row->setVisible("uiImgLine2", i == INGREDIENTS);
        findList("uiList")->addContainer(row);
    }
}

void ItemRecipeContainer::flip(int by) {
    // Adding ATTRIBUTES keeps a step back from going negative. From index 0 it gives (0 - 1 + 4) %
    // 4 = 3, which is attribute 4.
    mAttributeIndex = (mAttributeIndex + by + ATTRIBUTES) % ATTRIBUTES;
    const std::string_view name = enumName(TransporterAttributeType{mAttributeIndex + 1});
    setImage("uiImgStatIcon", "transporter_icon_" + toLowerCase(name));
    setImage("uiImgPluginIcon", "plugin_" + toLowerCase(name));
    setText("uiTxtStatType", fmt::format("SID_ATTRIB_{}", name));
}

} // namespace quellan
