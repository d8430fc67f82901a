#pragma once

#include <string_view>
#include <vector>

#include "game/utils/GoodUtils.h"
#include "game/world/entities/EntityScreens.h"
#include "screens/map/BaseSelector.h"

namespace quellan {

class Countdown;
class Location;

/// The base of the factory and colony panels: the goods that the location takes and makes, its connection, and for a
/// chosen good the ranking of those who transport it. It stands in for the location's marker while it is open.
class LocationSelector : public BaseSelector {
public:
    /// With a preselected good it opens on that good's ranking, and going back closes it.
    explicit LocationSelector(int locationId, int preselection = EntityScreens::NO_PRESELECTION)
        : BaseSelector(locationId), mPreselection(preselection) {}

    virtual Location* location() const;
    void setID(int locationId) override;

    /// Shows the good's ranking. `fetch` says that it was chosen as one of the outputs.
    void goodChosen(GoodType good, bool fetch);
    void restoreNormalState();

    void update() override;
    /// Stands aside for an open chat as far as there is room.
    void setX(double x) override;

protected:
    static constexpr int GOOD_SLOTS = 4;

    void setUp() override;
    void onDispose() override;
    void onLoadComplete() override;
    void onDataUpdate() override;
    void onScreenTransititonFinished() override;
    /// Marks the chosen good; `NO_GOOD` removes the mark.
    virtual void highlightGood(GoodType /*good*/) {}

    /// Moves to a state, and shows the block that fades in with it.
    void enterState(std::string_view state, std::string_view block);
    /// The entries of a ranking, those without a rank numbered from 1.
    static std::vector<Value> withRanks(const Value& entries);
    /// Null where the layout has none.
    XList* goodsList() const { return mGoodsList; }
    XDisplayObject& inputHolder();

private:
    void listenToButtons();
    void showInputs();
    void showInput(XDisplayObject& button, GoodType good);
    void showOutputs();
    void showConnectButton();
    void fillGoodsList();
    void onTransports(NetRequest& request);
    void restartCountdown(Ref<Countdown>& countdown, int seconds, std::string_view text);
    void onLocationTick();
    void onScoreTick();
    void goBack();
    void openQuickSend();

    int mPreselection;
    GoodType mSelectedGood = NO_GOOD;
    bool mSelectedFetch = false;
    Weak<NetRequest> mTransportsRequest;
    Weak<XList> mTransportList;
    Weak<XList> mGoodsList;
    Ref<Countdown> mLocationTick;
    Ref<Countdown> mScoreTick;
};

} // namespace quellan
