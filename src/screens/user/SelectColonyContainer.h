/*
 * Wraps one colony record as a selectable list row and reads its id, player count and name from
 * that record on demand, so the row keeps no second copy of them.
 */
#pragma once

#include <string>
#include <utility>

#include "screens/user/ChoiceRow.h"

namespace quellan {

/// The row of a colony in which a new player may start.
class SelectColonyContainer : public ChoiceRow {
public:
    SelectColonyContainer(XLibrary* context, Value colony)
        : ChoiceRow(context, templateLayout("tStartColonyContainer")), mColony(std::move(colony)) {}

    const Value& colonyData() const { return mColony; }
    int id() const { return mColony["id"].toInt(); }
    // Set by SelectColony::showColonies(), which compares the players with the answer's limit.
    bool full() const { return mColony["full"].truthy(); }
    int numPlayer() const { return mColony["players"].toInt(); }
    std::string nameKey() const;

    void setRecommended(bool recommended) override;

protected:
    void setUp() override;

private:
    Value mColony;
};

} // namespace quellan
