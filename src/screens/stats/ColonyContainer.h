#pragma once

#include "system/UI/PooledRow.h"

namespace quellan {

/// A colony's row in the ranking: its growth, its settlers and the good that it lacks most.
class ColonyContainer : public PooledRow<ColonyContainer> {
public:
    /// The row was tapped. The data is the colony's id.
    static constexpr EventType SELECTION = "ColonyContainer::selection";

    explicit ColonyContainer(XLibrary* context) : PooledRow(context, "tColonyRankingContainer") {}

    void setContainerData(const Value& entry);

    int id() const { return mId; }
    void setMark(bool marked);

protected:
    void setUp() override;

private:
    void showWeakestGood(const Value& entry);

    int mId = 0;
    bool mMarked = false;
};

} // namespace quellan
