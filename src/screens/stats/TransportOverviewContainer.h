#pragma once

#include "enums/GoodType.h"
#include "system/UI/XContainer.h"

#include <map>
#include <string>
#include <string_view>

namespace quellan {

class Location;

/// One place in the transport overview, with the capacity that the fleet loads and unloads there for each good.
class TransportOverviewContainer : public XContainer {
public:
    // Sort texts for the titles of the two groups.
    static constexpr const char* BEFORE_COLONIES = "A";
    static constexpr const char* BEFORE_FACTORIES = "C";

    /// The location must exist.
    TransportOverviewContainer(XLibrary* context, int locationId);

    void add(GoodType load, GoodType unload, int amount);
    /// Fetches the location's data, on which the row redraws.
    void updateData();
    void updateDisplay();

    /// Colonies before factories, and within each the busiest first.
    std::string getSortValue(std::string_view tag) const override;

protected:
    void setUp() override;

private:
    XDisplayObject& addGood(XDisplayObject& area, std::string_view templateName, GoodType good, int amount);
    void showLoads(XDisplayObject& area);
    void showUnloads(XDisplayObject& area);
    void locate();

    Weak<Location> mLocation;
    bool mIsFactory;
    int mSum = 0;
    double mLineHeight = 0;
    std::map<GoodType, int> mLoads;
    std::map<GoodType, int> mUnloads;
};

} // namespace quellan
