#pragma once

#include "system/UI/XUIManager.h"

namespace quellan {

/// Draws the eye to the overlay's display of the plus account, if that is there.
inline void bouncePlusAccountBlock() {
    if (XDisplayObject* block = XUIManager::instance().find("uiBtPlusAccountBlock")) {
        block->blubb();
    }
}

} // namespace quellan
