/*
 * Loads the placeholder's layout and lets its benefits button open the shop as a new screen.
 */
#include "screens/mtx/PremiumContent.h"

#include "screens/Root.h"
#include "screens/mtx/IngameShop.h"

namespace quellan {

void PremiumContent::setUp() {
    VeskScreen::setUp();
    load("PremiumContent.xml");
    onClick("uiBtViewBenefits", [] { Root::addScreen(make<IngameShop>()); });
}

} // namespace quellan
