#include "game/tutorial/BaseHint.h"

#include "game/habitat/HabitatManager.h"

namespace quellan {

HabitatView& BaseHint::habitatView() {
    return HabitatManager::instance().ownView();
}

} // namespace quellan
