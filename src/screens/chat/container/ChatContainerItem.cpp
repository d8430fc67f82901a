/*
 * Fills an item's row once, in setUp(), from the catalogue entry for the linked id; an id without
 * an entry leaves just the base's setup.
 */
#include "screens/chat/container/ChatContainerItem.h"

#include "game/plugins/InventoryManager.h"
#include "game/plugins/Item.h"

namespace quellan {

void ChatContainerItem::setUp() {
    ChatLinkContainer::setUp();
    if (const Item* item = InventoryManager::instance().getItem(linkedId())) {
        setImage("uiImgBg", item->bg());
        setImage("uiImgIcon", item->icon());
        setText("uiTxtItemBonus", item->bonusText());
        setMessage(item->name());
    }
}

} // namespace quellan
