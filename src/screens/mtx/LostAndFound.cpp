/*
 * Runs the lottery screen in two stages: setUp() loads the layout and hooks up the buttons, and
 * onLoadComplete() draws the boxes, shows the tickets and starts listening for changes. The
 * preview follows its own path: updatePrices() asks the server for the prizes, and showPreviews()
 * rebuilds the list from the reply together with what the local managers say the player owns. A
 * new transporter or a change in slot ownership sends it round that path again.
 */
#include "screens/mtx/LostAndFound.h"

#include "game/data/TransporterView.h"
#include "game/manager/TransporterManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/profile/ProfileManager.h"
#include "screens/mtx/LAFContainer.h"
#include "screens/mtx/LAFPreview.h"
#include "screens/mtx/LAFPreviewBonusTransporter.h"
#include "screens/mtx/LAFPreviewPlugin.h"
#include "screens/mtx/LotteryPrize.h"
#include "system/UI/XList.h"
#include "system/network/NetRequest.h"
#include "system/utils/Utils.h"

#include <numeric>
#include <vector>

namespace quellan {

void LostAndFound::setUp() {
    VeskScreen::setUp();
    trackPageView();
    block();
    load("LostAndFound.xml");
    onClick("uiBtRandom", &LostAndFound::drawBoxes);
    onClick("uiBtOpenAll", &LostAndFound::openAll);
}

void LostAndFound::onLoadComplete() {
    VeskScreen::onLoadComplete();
    drawBoxes();
    showTickets();
    registerXEventListener(ProfileManager::instance(), ProfileManager::RESOURCE_UPDATE_EVENT,
                           &LostAndFound::showTickets);
    registerXEventListener(TransporterManager::instance().ownView(), TransporterView::NEW_TRANSPORTER,
                           &LostAndFound::updatePrices);
    // An inventory update refetches the prizes only if slot ownership differs from what the
    // preview was last built with, so other inventory changes cause no request.
    registerXEventListener(InventoryManager::instance(), InventoryManager::UPDATE, [this] {
        if (mOwnsTransporterSlot != InventoryManager::instance().hasTransporterSlot()) {
            updatePrices();
        }
    });
    updatePrices();
}

// Deals three boxes with different pictures. It also runs for uiBtRandom, so the previous draw has
// to be removed first.
void LostAndFound::drawBoxes() {
    killArray(mBoxes);
    std::vector<int> types(LAFContainer::NUM_TYPES);
    // Types count from 1, so this fills in 1 to 14. After the shuffle each box takes the last
    // entry and removes it, which is why no type can appear twice in a draw.
    std::iota(types.begin(), types.end(), 1);
    Utils::shuffleArray(types);
    for (const XAlign place : {XAlign::Left, XAlign::Center, XAlign::Right}) {
        const Ref<LAFContainer> box = make<LAFContainer>(this, types.back());
        types.pop_back();
        box->setHAlign(place);
        findSafe("uiImgContainerBox").addChild(box);
        mBoxes.push_back(box);
    }
}

void LostAndFound::openAll() {
    for (const Ref<LAFContainer>& box : mBoxes) {
        // No button is passed, so there is none for the box to disable during its play.
        box->open();
    }
}

void LostAndFound::showTickets() {
    setText("uiTxtFreeTickets", translate("SID_FREE_TICKET_AMOUNT", {ProfileManager::instance().lotteryTickets()}));
}

void LostAndFound::updatePrices() {
    call("lottery/prizes", Value::object(), &LostAndFound::showPreviews);
}

void LostAndFound::showPreviews(NetRequest& request) {
    const Value& prizes = request.data()["list"];
    // Ownership is read when the reply arrives, not when the request was sent, so the tiles show
    // the state at that moment.
    const bool ownsBonusTransporter =
        TransporterManager::instance().getTransporterAmount(LotteryPrize::bonusTransporterType()) > 0;
    XList* list = findList("uiList");
    // This runs again after every refetch; without clearing, the tiles would be added a second
    // time.
    list->clearList(true);
    // Remembered for the inventory listener, which compares against it. The tile for the slot is
    // listed only while the player does not have one.
    mOwnsTransporterSlot = InventoryManager::instance().hasTransporterSlot();
    if (!mOwnsTransporterSlot) {
        list->addContainer(make<XContainer>(this, templateLayout("tPreviewTransporterSlot")));
    }
    list->addContainer(make<LAFPreviewBonusTransporter>(this, ownsBonusTransporter));
    list->addContainer(make<LAFPreviewPlugin>(this));
    list->addContainer(make<LAFPreviewTritium>(this, prizes));
    list->addContainer(make<XContainer>(this, templateLayout("tPreviewFreeContainer")));
    list->addContainer(make<LAFPreviewMoney>(this, prizes));
    list->addContainer(make<XContainer>(this, templateLayout("tPreviewSettler")));
    list->addContainer(make<LAFPreviewPoints>(this, prizes));
    list->addContainer(make<LAFPreviewResearch>(this, prizes));
}

} // namespace quellan
