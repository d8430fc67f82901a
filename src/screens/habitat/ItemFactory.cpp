/*
 * Once its layout has loaded, fills a list with four recipe columns numbered from 1, each of which
 * draws its own attribute and ingredients at random.
 */
#include "screens/habitat/ItemFactory.h"

#include "screens/habitat/ItemRecipeContainer.h"
#include "system/UI/XList.h"

namespace quellan {

void ItemFactory::setUp() {
    VeskScreen::setUp();
    load("ItemFactory.xml");
}

void ItemFactory::onLoadComplete() {
    constexpr int RECIPES = 4;
    VeskScreen::onLoadComplete();
    XList& columns = *findList("uiList");
    for (int recipe = 1; recipe <= RECIPES; ++recipe) {
        columns.addContainer(make<ItemRecipeContainer>(this, recipe));
    }
}

} // namespace quellan
