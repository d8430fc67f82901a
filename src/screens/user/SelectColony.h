#pragma once

#include "screens/user/ServerScreen.h"

#include <map>
#include <string_view>

namespace quellan {

class SelectColonyContainer;

/// The choice of the colony in which a player starts on a new server, from a list or on the map.
class SelectColony : public ServerScreen {
public:
    std::string_view className() const override { return "screens.user::SelectColony"; }

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    struct Offer {
        Weak<XDisplayObject> marker;
        Weak<SelectColonyContainer> row;
    };

    void showColonies(NetRequest& request);
    void addColony(const Value& colony);
    void preselect();
    void selectColony(int id);
    void showSelection(int id, bool selected);
    void onRowTapped(XEvent& event);
    void onMarkerTapped(XButton& marker);
    void startInSelectedColony();

    Weak<XList> mList;
    int mSelectedId = 0;
    std::map<int, Offer> mOffers;
};

} // namespace quellan
