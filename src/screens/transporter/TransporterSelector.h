#pragma once

#include <string_view>
#include <vector>

#include "screens/map/BaseSelector.h"

namespace quellan {

class Track;
class Transporter;
class TransporterItemScreen;
class TurningModel;

/// The detail panel of a transporter: its figures, its load and its plugin, its route lit up on the map, and all
/// that the player can do with it. Another player's transporter can only be looked at and repaired.
class TransporterSelector : public BaseSelector {
public:
    static constexpr std::string_view STATE_PLUGIN = "plugin";

    using BaseSelector::BaseSelector;
    std::string_view className() const override { return "screens.transporter::TransporterSelector"; }

    Transporter* transporter() const;
    void setID(int transporterId) override;
    /// Shows the plugin slot with this item, or empty.
    void setItem(int itemId);
    void close() override;

protected:
    void setUp() override;
    void onDispose() override;
    void onLoadComplete() override;
    void onDataUpdate() override;

private:
    void highlightRoute();
    void unhighlightRoute();
    void showSpeed();
    void showLeg();
    void showLoad();

    void listenToButtons();
    void onOwnersClick(std::string_view button, void (TransporterSelector::*action)());
    void openPlugins();
    void toggleBoost();
    void askToSell();
    void askForName();
    void editRoute();

    Ref<TurningModel> mModel;
    Weak<TransporterItemScreen> mItemScreen;
    std::vector<Weak<Track>> mHighlightedTracks;
};

} // namespace quellan
