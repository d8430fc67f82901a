#pragma once

#include "system/UI/XControlListener.h"

#include <deque>
#include <string_view>
#include <vector>

namespace quellan {

class XContainer;

/// The ranking of players, a page at a time, with a mini map that narrows it to one colony. It is also the base of the
/// other two tabs. The context must know the templates of LibraryRanking.xml.
class RankingTab : public XControlListener {
public:
    static constexpr int NO_POSITION = -1;

    /// The first page is the one around `startPos`.
    explicit RankingTab(XLibrary* context, int startPos = NO_POSITION, std::string_view templateName = "tRankingBlock");

    /// The name of the button that stands for this tab in its screen.
    virtual std::string_view tabButton() const { return "uiBtPlayerRankingTab"; }

    /// Builds one row a frame, so that no page stalls one.
    void update() override;

protected:
    void setUp() override;
    void onDispose() override;

    /// Runs before the first request.
    virtual void init() {}
    /// Requests the page at the start position.
    virtual void updateRankingPos();
    /// Asks for all that the rows of these entries will need, in one batch.
    virtual void prefetch(const Value& scores);
    virtual Ref<XContainer> makeRow(const Value& entry);
    virtual void onColonyPicked(int colonyId);

    /// `span` is how far the request's "to" lies behind its "from".
    void requestScores(std::string_view path, int span, bool filtered = true);
    void selectColony(int colonyId);
    static std::vector<int> idsOf(const Value& scores, std::string_view key);

    int mPageSize = 6;
    int mSelectedColony = 0; ///< none unless above 0
    Weak<XList> mList;

private:
    /// Keeps the sums of paging in range, whatever position a server reports.
    static constexpr int LAST_POSITION = 1'000'000'000;

    void addMiniMap();
    void showPageFrom(int start);
    void movePage(int distance);
    void onDataRequest(NetRequest& request);

    int mStartPos;
    int mMyPos = 0;
    int mOverall = LAST_POSITION; ///< until an answer tells
    std::deque<Value> mPending;
    Weak<XDisplayObject> mMiniMap;
    Weak<NetRequest> mRequest;
};

} // namespace quellan
