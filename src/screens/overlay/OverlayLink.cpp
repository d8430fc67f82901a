#include "screens/overlay/OverlayLink.h"

#include <string_view>

#include "screens/overlay/Gameoverlay.h"
#include "screens/overlay/LeftBlock.h"

namespace quellan {

void OverlayLink::openChat(ChatChannel& channel) {
    if (const Gameoverlay* overlay = Gameoverlay::existing(); overlay && overlay->leftBlock()) {
        overlay->leftBlock()->openChat(&channel);
    }
}

void OverlayLink::setSystemMessage(std::string_view text) {
    Gameoverlay::setSystemMessage(text);
}

} // namespace quellan
