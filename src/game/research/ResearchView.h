#pragma once

#include <cstdint>
#include <vector>

#include "game/research/Tech.h"

namespace quellan {

/// One player's research: a `Tech` for every record of the tree, linked as the records say.
class ResearchView : public XEventDispatcher {
public:
    /// An answer has been applied.
    static constexpr EventType RESEARCH_UPDATE = Tech::RESEARCH_UPDATE;
    /// The subject is the tech that has been researched.
    static constexpr EventType RESEARCH_COMPLETE = Tech::RESEARCH_COMPLETE;

    explicit ResearchView(int playerId) : mPlayerId(playerId) {}

    int id() const { return mPlayerId; }
    /// In the order of their ids.
    const std::vector<Ref<Tech>>& techs() const { return mTechs; }
    /// Null for an unknown id.
    Tech* getTech(int techId) const;
    bool isResearched(int techId) const;
    bool isTransporterResearched(int transporterType) const;

    /// -1 until it is known.
    int lastTechId() const { return mLastTechId; }
    void setLastTechId(int techId) { mLastTechId = techId; }
    /// Seconds until the next research point: not positive once it is due, or while it is unknown.
    int nextRP() const;

    /// Fetches the state. A failure changes nothing.
    void updateData();
    void applyData(const Value& data);
    /// Asks the server to invest the player's points. The server alone decides whether that is possible.
    void research(int techId, IRequestHandler* button = nullptr);

protected:
    void setUp() override;

private:
    void onResearched(NetRequest& request);
    void onResearchFailed(NetRequest& request);

    int mPlayerId;
    int mLastTechId = -1;
    /// The timer at the last answer, and the seconds that were left then.
    std::int64_t mTimeStamp = 0;
    int mNextResearchPoint = -1;
    std::vector<Ref<Tech>> mTechs;
};

} // namespace quellan
