#pragma once

#include <string_view>
#include <vector>

#include "enums/GoodType.h"
#include "screens/VeskScreen.h"

namespace quellan {

class Location;

/// The radar: below the mini map the player chooses a good, and the places that make or need it get a marker over the
/// world. These and their ring stand on the root screen's layer for the map, and go with this panel.
class RadarMap : public VeskScreen {
public:
    RadarMap() : VeskScreen(INDEPENDENT) {}

    std::string_view className() const override { return "screens.map::RadarMap"; }

    /// Shows the good's producers (`output`) or consumers, at once or when the layout has loaded.
    void setTo(GoodType good, bool builtOnly, bool connectedOnly, bool output);
    /// Keeps the filters and the side.
    void setGoodType(GoodType good);
    GoodType goodType() const { return mGoodType; }

    void onCheckChange(XCheckButton& check) override;

protected:
    void setUp() override;
    void onDispose() override;
    void onLoadComplete() override;

private:
    bool hasGood() const { return mGoodType != GoodType{}; }
    bool matches(const Location& location) const;
    void openGoodSelector();
    void switchSides();
    void refresh();
    void showGood();
    void showSide();
    void refreshMarkers();

    GoodType mGoodType{};
    bool mShowOut = true;
    bool mBuiltOnly = false;
    bool mConnectedOnly = false;
    Weak<XDisplayObject> mLayer;
    std::vector<Weak<XDisplayObject>> mMarkers;
};

} // namespace quellan
