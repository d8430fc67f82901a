/*
 * Pages through a ranking. A button or a colony pick sets the start position, a request fetches
 * the page, and its answer fills a queue from which update builds the rows frame by frame.
 * Subclasses swap in their own requests, prefetches and rows, while the queue and the handling of
 * answers stay here.
 */
#include "screens/stats/RankingTab.h"

#include <algorithm>
#include <string_view>
#include <utility>
#include <vector>

#include "game/Notices.h"
#include "game/manager/StateManager.h"
#include "game/manager/VCardManager.h"
#include "game/world/entities/EntityManager.h"
#include "screens/radar/MiniMap.h"
#include "screens/stats/PlayerEndgameRankingContainer.h"
#include "screens/stats/PlayerRankingContainer.h"
#include "system/UI/XList.h"
#include "system/network/NetRequest.h"

namespace quellan {

namespace {

/// How many places a page shows above the one that it was opened for.
constexpr int PLACES_ABOVE = 3;
// Not above 0, so it counts as no colony, just like the initial 0.
constexpr int FILTER_REMOVED = -1;

} // namespace

// Clamping before the subtraction keeps the start at 0 or above: position 10 starts at 7, while 2
// and NO_POSITION both start at 0.
RankingTab::RankingTab(XLibrary* context, int startPos, std::string_view templateName)
    : XControlListener(context, templateLayout(templateName)),
      mStartPos(std::clamp(startPos, PLACES_ABOVE, LAST_POSITION) - PLACES_ABOVE) {}

void RankingTab::setUp() {
    XControlListener::setUp();
    mList = findList("uiList");
    addMiniMap();
    onClick("uiBtFirst", [this] { showPageFrom(0); });
    // Near the top the difference is negative, which showPageFrom raises to 0.
    onClick("uiBtMyPos", [this] { showPageFrom(mMyPos - PLACES_ABOVE); });
    onClick("uiBtUp", [this] { movePage(-mPageSize); });
    onClick("uiBtDown", [this] { movePage(mPageSize); });
    // Must precede the first request, which already uses the page size that a subclass may set
    // here.
    init();
    updateRankingPos();
}

void RankingTab::onDispose() {
    if (mList) {
        mList->recycleContainer();
    }
    // Entries still queued would otherwise be built into rows by a later update.
    mPending.clear();
    XControlListener::onDispose();
}

void RankingTab::addMiniMap() {
    mMiniMap = findSafe("uiMiniMap").addChild(make<MiniMap>());
    registerXEventListener(mMiniMap, MiniMap::SELECT_COLONY,
                           [this](XEvent& event) { onColonyPicked(event.data.toInt()); });
}

void RankingTab::showPageFrom(int start) {
    mStartPos = std::clamp(start, 0, LAST_POSITION);
    updateRankingPos();
}

void RankingTab::movePage(int distance) {
    // The start stops one page short of the end: with 20 entries and a page of 6 it is at most 14.
    // If there are fewer entries than a page holds, the limit is negative and showPageFrom makes
    // it 0.
    showPageFrom(std::min(mStartPos + distance, mOverall - mPageSize));
}

void RankingTab::updateRankingPos() {
    requestScores("scores/list", mPageSize);
}

void RankingTab::requestScores(std::string_view path, int span, bool filtered) {
    Value params = {{"level", 0}, {"from", mStartPos}, {"to", mStartPos + span}, {"friends", false}};
    if (filtered && mSelectedColony > 0) {
        params.set("filterColony", mSelectedColony);
    }
    kill(mRequest); // Its answer could otherwise overtake this one's.
    mRequest = call(path, params, &RankingTab::onDataRequest, Notices::failureToast());
    mRequest->keepAsking();
}

void RankingTab::onDataRequest(NetRequest& request) {
    const Value& ranking = request.data();
    mList->recycleContainer();
    mMyPos = std::max(0, ranking["pos"].toInt());
    mOverall = std::max(0, ranking["all"].toInt());
    mPending.clear();
    // Entries without a rank are numbered on from the request's start: a page from 12 begins with
    // 13.
    int countedRank = request.params()["from"].toInt();
    for (Value entry : ranking["scores"].items()) {
        if (!entry["rank"].truthy()) {
            entry.set("rank", ++countedRank);
        }
        mPending.push_back(std::move(entry));
    }
    // The batch goes out before update builds the first of the new rows.
    prefetch(ranking["scores"]);
}

std::vector<int> RankingTab::idsOf(const Value& scores, std::string_view key) {
    std::vector<int> ids;
    for (const Value& entry : scores.items()) {
        ids.push_back(entry[key].toInt());
    }
    return ids;
}

void RankingTab::prefetch(const Value& scores) {
    VCardManager::instance().requestPlayerData(idsOf(scores, "userId"));
}

void RankingTab::update() {
    if (mList && !mPending.empty()) {
        Value entry = std::move(mPending.front());
        mPending.pop_front();
        // Rows learn of the filter through their entry; without a selected colony the value is
        // unset.
        entry.set("colonyFilter", mSelectedColony > 0 ? Value(mSelectedColony) : Value());
        // The entry has already left the queue, so one that yields no row is skipped and not tried
        // again.
        if (const Ref<XContainer> row = makeRow(entry)) {
            mList->addContainer(row);
        }
    }
    XControlListener::update();
}

Ref<XContainer> RankingTab::makeRow(const Value& entry) {
    if (StateManager::instance().endgame()) {
        return PlayerEndgameRankingContainer::create(&context(), entry);
    }
    return PlayerRankingContainer::create(&context(), entry);
}

void RankingTab::onColonyPicked(int colonyId) {
    // Picking the selected colony a second time lifts the filter. Either way the list changes, so
    // paging restarts at the top.
    selectColony(colonyId == mSelectedColony ? FILTER_REMOVED : colonyId);
    showPageFrom(0);
}

void RankingTab::selectColony(int colonyId) {
    mSelectedColony = colonyId;
    if (mMiniMap) {
        mMiniMap->setText("uiTxtMenu", colonyId > 0 ? EntityManager::instance().getName(colonyId) : "SID_MINI_MAP");
    }
}

} // namespace quellan
