#pragma once

#include <string>
#include <string_view>

#include "system/UI/PooledRow.h"

namespace quellan {

/// What one guild has invested in a factory, or one player who has no guild.
struct InvestGroup {
    int guildId = 0;
    int playerId = 0;
    double amount = 0;
};

/// The row of an `InvestGroup`. A tap opens the guild's or the player's info.
class GroupInvestContainer : public PooledRow<GroupInvestContainer> {
public:
    explicit GroupInvestContainer(XLibrary* context) : PooledRow(context, "tInvestGroupContainer") {}

    void setContainerData(const InvestGroup& group, double share);
    /// The largest amount comes first.
    std::string getSortValue(std::string_view) const override { return descendingSortKey(toInt(mGroup.amount)); }

protected:
    void setUp() override;

private:
    void setAvatarData();
    void setGuildData();
    void openInfo();

    InvestGroup mGroup;
};

} // namespace quellan
