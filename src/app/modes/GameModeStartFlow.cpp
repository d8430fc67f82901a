#include "app/modes/GameModeStartFlow.h"

#include "screens/Root.h"
#include "system/UI/XUIManager.h"

namespace quellan {

void GameModeStartFlow::onEnter() {
    Root& root = Root::instance();
    if (root.screenLoaded()) {
        root.startflow();
    } else if (!root.parent()) {
        // It starts the flow itself when its layout stands.
        XUIManager::instance().addChild(&root);
    }
}

} // namespace quellan
