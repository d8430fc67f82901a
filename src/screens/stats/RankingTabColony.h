#pragma once

#include <string_view>

#include "screens/stats/RankingTab.h"

namespace quellan {

/// The ranking of colonies, all on one page. The mini map marks a colony in it instead of filtering.
class RankingTabColony : public RankingTab {
public:
    explicit RankingTabColony(XLibrary* context) : RankingTab(context, 1, "tColonyRankingBlock") {}

    std::string_view tabButton() const override { return "uiBtColonyRankingTab"; }

    void centerOnColony(int colonyId, bool centerList = true);

protected:
    void init() override;
    void updateRankingPos() override { requestScores("scores/colonies", mPageSize - 1, /*filtered=*/false); }
    void prefetch(const Value& /*scores*/) override {}
    Ref<XContainer> makeRow(const Value& entry) override;
    void onColonyPicked(int colonyId) override { centerOnColony(colonyId); }

private:
    void onRowSelected(XEvent& event) { centerOnColony(event.data.toInt(), /*centerList=*/false); }
};

} // namespace quellan
