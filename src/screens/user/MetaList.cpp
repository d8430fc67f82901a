/*
 * Shows the ranking in pages of 16 lines and opens the server list when it is disposed of. All
 * paging goes through requestPage(), which limits the start, remembers it in mPageStart and sends
 * the request; showPage() fills the list from the answer. Each answer that is shown also renews
 * the total and the player's own position, which the next paging builds on.
 */
#include "screens/user/MetaList.h"

#include <algorithm>

#include "game/profile/ProfileManager.h"
#include "screens/Root.h"
#include "screens/user/ServerList.h"
#include "screens/user/StartFlow.h"
#include "system/UI/XContainer.h"
#include "system/UI/XList.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"
#include "system/utils/Globals.h"

namespace quellan {

void MetaList::setUp() {
    ServerScreen::setUp();
    trackPageView();
    load("MetaList.xml");
    onClick("uiBtFirst", [this] { requestPage(0); });
    onClick("uiBtMyPos", &MetaList::showOwnPage);
    onClick("uiBtUp", [this] { requestPage(mPageStart - LINES); });
    // The last page ends with the last entry: of 100 entries, going down from 80 gives min(96, 84)
    // = 84. With fewer than 16 the result is negative, and requestPage() raises it to 0.
    onClick("uiBtDown", [this] { requestPage(std::min(mPageStart + LINES, mTotal - LINES)); });
}

void MetaList::onLoadComplete() {
    ServerScreen::onLoadComplete();
    setPlainText("uiTxtName", ProfileManager::instance().displayName());
    mOwnPosition = std::max(0, Globals::instance().getValue("metaPos").toInt());
    // The player's position lands in the middle of the page: position 100 requests 92 to 108.
    showOwnPage();
}

void MetaList::requestPage(int start) {
    mPageStart = std::clamp(start, 0, LAST_POSITION);
    requestMetaRanking(mPageStart, mPageStart + LINES, &MetaList::showPage);
}

void MetaList::showPage(NetRequest& request) {
    const int pageStart = request.params()["from"].toInt();
    if (pageStart != mPageStart) {
        return; // The player has turned the page since.
    }
    mTotal = std::max(0, request.data()["all"].toInt());
    mOwnPosition = std::max(0, request.data()["pos"].toInt());
    XList* list = findList("uiList");
    list->clearList(true);
    for (const Value& score : request.data()["scores"].items()) {
        // Lines count from 1, and so do ranks: on a page that starts at 32 the first row has rank
        // 33.
        const int line = list->length() + 1;
        list->addContainer(makeRow(score, pageStart + line, line % 2 == 0));
    }
}

Ref<XContainer> MetaList::makeRow(const Value& score, int rank, bool even) {
    Ref<XContainer> row = make<XContainer>(this, templateLayout("tMetaRankingContainer"));
    // The player's own row is marked as such on even lines too.
    if (score["userId"].toInt() == ProfileManager::instance().accountId()) {
        row->findSafe("uiImgBG").applyTemplate("tMetaOwn");
    } else if (even) {
        row->findSafe("uiImgBG").applyTemplate("tMetaEven");
    }
    row->setText("uiTxtRank", Loca::number(rank));
    row->setPlainText("uiTxtName", score["name"].toText());
    row->setPlainText("uiTxtData", score["bestRank"].toText());
    row->setText("uiTxtXP", Loca::number(score["xp"].toNumber(0)));
    return row;
}

void MetaList::onDispose() {
    ServerScreen::onDispose();
    // Disposal can also come while the root or the whole heap is going down, and then no new
    // screen may be created.
    if (Root* root = Root::existing(); root && root->valid() && !ObjectHeap::isShuttingDown()) {
        StartFlow::showOnRoot(make<ServerList>());
    }
}

} // namespace quellan
