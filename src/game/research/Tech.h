#pragma once

#include <string>
#include <vector>

#include "enums/GoodType.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

class ResearchView;
struct TransporterUpgrade;

/// One tech as one player has researched it. Its view owns it. Once researched, it stays so.
class Tech : public XEventDispatcher {
public:
    /// Its points have changed, or a tech before it has been researched.
    static constexpr EventType RESEARCH_UPDATE = "researchManagerUpdate";
    static constexpr EventType RESEARCH_COMPLETE = "researchManagerUpdateComplete";

    enum Type {
        /// Only gives the tree its shape, as an era's centre does.
        TYPE_NONE = 0,
        TYPE_TRANSPORTER = 1,
        TYPE_UPGRADE = 2,
        TYPE_BONUS = 3,
    };

    /// Raises the price that a good fetches by a fraction.
    struct Bonus {
        GoodType goodType{};
        double factor = 0;
    };

    Tech(Value record, ResearchView* view);

    int id() const { return mTechId; }
    Type type() const { return mTechType; }
    /// The era.
    int phase() const { return mPhase; }
    const Value& techData() const { return mData; }
    /// Translated; empty for a transporter and for a tech of no type.
    std::string techName() const;
    std::string icon() const;

    /// The transporter type that it makes buyable, or 0.
    int transporter() const { return mTransporter; }
    /// Null unless this is an upgrade that its transporter type knows.
    const TransporterUpgrade* upgrade() const;
    Bonus bonus() const;

    int needed() const { return mNeeded; }
    int invested() const { return mInvested; }
    bool researched() const { return mResearched; }
    /// It has no tech before it, or a researched one. Neither its own state nor its era counts.
    bool researchable() const;

    const std::vector<Weak<Tech>>& previous() const { return mPrevious; }
    const std::vector<Weak<Tech>>& next() const { return mNext; }
    void addNext(Tech& tech);

    /// Takes the total that the server reports.
    void setPoints(int points);
    void tell() { dispatchSimpleXEvent(RESEARCH_UPDATE); }
    /// Asks the server to invest the player's points here.
    void research(IRequestHandler* button = nullptr);

private:
    void addPrevious(Tech& tech) { mPrevious.emplace_back(&tech); }
    void complete();

    Value mData;
    Weak<ResearchView> mView;
    int mTechId;
    Type mTechType;
    int mTransporter;
    int mPhase;
    int mNeeded;
    int mInvested = 0;
    bool mResearched;
    std::vector<Weak<Tech>> mNext;
    std::vector<Weak<Tech>> mPrevious;
};

} // namespace quellan
