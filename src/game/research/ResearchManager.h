#pragma once

#include <map>

#include "game/research/ResearchView.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The tech tree as the server configures it, and a view of each player's research.
class ResearchManager : public XEventDispatcher, public Singleton<ResearchManager> {
public:
    static constexpr EventType RESEARCH_UPDATE = Tech::RESEARCH_UPDATE;

    /// Replaces the tree and makes the logged-in player's view.
    void initData(const Value& records);
    /// The records by tech id.
    const std::map<int, Value>& data() const { return mRecords; }
    /// Absent for an unknown id.
    Value getTechData(int techId) const;

    /// Made on first use, from the tree as it is then.
    ResearchView& getView(int playerId);
    bool hasView(int playerId) const { return mViews.contains(playerId); }
    /// Null before `initData`.
    ResearchView* ownView() const { return mOwnView; }

private:
    std::map<int, Value> mRecords;
    std::map<int, Ref<ResearchView>> mViews;
    Weak<ResearchView> mOwnView;
};

} // namespace quellan
