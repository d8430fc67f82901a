#include "app/modes/GameModeStartFlow.h"

#include "screens/Root.h"
#include "system/UI/XUIManager.h"
#include "system/gfx/RenderManager.h"

namespace quellan {

void GameModeStartFlow::onEnter() {
    // Shown between the splash and the arrival of the first backdrop.
    RenderManager::instance().setClearColor(0);
    Root& root = Root::instance();
    if (root.screenLoaded()) {
        root.startflow();
    } else if (!root.parent()) {
        // It starts the flow itself when its layout stands.
        XUIManager::instance().addChild(&root);
    }
}

} // namespace quellan
