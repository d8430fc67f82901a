#pragma once

#include <array>
#include <string>
#include <string_view>

#include "enums/GoodType.h"
#include "game/profile/ProfileSettings.h"
#include "screens/transporter/SortCycle.h"
#include "system/UI/PooledRow.h"

namespace quellan {

/// The licences that the player holds of one good, and what another costs.
class LicenseContainer : public PooledRow<LicenseContainer> {
public:
    /// The row was pressed; the data is its good.
    static constexpr EventType LICENSE_SELECTED = "LicenseContainer::licenseSelected";

    static constexpr std::array<std::string_view, 4> SORT_TAGS{"phase", "cost", "amount", "free"};
    /// The player's choice among them. The sort texts are meant to be ordered from the highest down.
    static constexpr SortCycle SORTING{ProfileSettings::CONTAINER_LIST_SORT_IDX, SORT_TAGS, "SID_CONTAINER_SORT_BY_"};

    explicit LicenseContainer(XLibrary* context) : PooledRow(context, "tLicenseContainer") {}

    void setContainerData(GoodType good);
    void updateDisplay();
    GoodType goodType() const { return mGood; }
    int free() const;
    int overall() const;

    std::string getSortValue(std::string_view tag) const override;
    void recycle() override;

protected:
    void setUp() override;

private:
    GoodType mGood{};
};

} // namespace quellan
