/*
 * Fills a global row according to the news's subtype: an era change gets a fixed text, a gift the
 * text sent with it. A gift that is a known item also gets a block with its picture and bonus, and
 * other gifts go to the base class's showOtherGift(). A subtype with neither case keeps only what
 * the base's setUp() wrote.
 */
#include "screens/newsfeed/container/NewsFeedGlobalContainer.h"

#include "enums/MessageTypeGlobal.h"
#include "game/plugins/InventoryManager.h"
#include "game/plugins/Item.h"

namespace quellan {

namespace {

constexpr double ITEM_BLOCK_HEIGHT = 100;

} // namespace

void NewsFeedGlobalContainer::setUp() {
    NewsFeedContainer::setUp();
    switch (MessageTypeGlobal{mNews->subtype()}) {
        case MessageTypeGlobal::ERA_CHANGE:
            setTitle("SID_TITLE_GLOBAL_NEWS");
            setIcon(NOTICE_ICON);
            return showTranslated("SID_MESSAGEGLOBAL_ERA_CHANGE");
        case MessageTypeGlobal::GIFT:
            return showGift();
    }
}

void NewsFeedGlobalContainer::showGift() {
    setTitle("SID_MESSAGE_GLOBAL_GIFT");
    setIcon(NOTICE_ICON);
    // This has to come before showOtherGift(), which replaces the text for amounts and shop
    // packages. In the other order the general text would win.
    showTranslated(mNews->text());
    if (const Item* item = InventoryManager::instance().getItem(idAt(0))) {
        showItem(*item);
    } else {
        showOtherGift();
    }
}

void NewsFeedGlobalContainer::showItem(const Item& item) {
    XDisplayObject& box = findSafe("uiMessageBox");
    box.applyTemplate("tMessageWithItem");
    XDisplayObject* block = box.addChild(make<XDisplayObject>(&context(), templateLayout("tItemBlock")));
    block->setImage("uiImgBg", item.bg());
    block->setImage("uiImgIcon", item.icon());
    block->setText("uiTxtBonus", item.bonusText());
    block->setText("uiTxtItem", item.name());
    block->setText("uiTxtItemLevel", translate("SID_LEVEL_SHORT", {item.level()}));
    // The base's update() looks only at the height of the message text, so the room for the block
    // is added here: a row of 80 becomes 180.
    setHeight(height() + ITEM_BLOCK_HEIGHT);
}

} // namespace quellan
