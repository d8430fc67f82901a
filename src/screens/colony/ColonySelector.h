#pragma once

#include <deque>
#include <string_view>

#include "screens/location/LocationSelector.h"

namespace quellan {

class Colony;

/// A colony's panel. It adds the growth, the lists of colonists and guilds, the colony's chat, the choice of the home
/// colony and the way to the transporter shop.
class ColonySelector : public LocationSelector {
public:
    static constexpr std::string_view STATE_LIST = "list";

    using LocationSelector::LocationSelector;
    std::string_view className() const override { return "screens.colony::ColonySelector"; }

    void update() override;

protected:
    void setUp() override;
    void onDataUpdate() override;
    void onScreenTransititonFinished() override;
    void highlightGood(GoodType good) override;

private:
    enum class ListKind { PLAYERS, GUILDS };

    Colony* colony() const;
    /// Null for a place of another kind, whose panel then closes.
    Location* location() const override;
    void showName();
    void showConnection();
    void showGrowth();
    void makeHome(XButton& button);
    void openList(ListKind kind);
    void addPendingRow();
    void openChat();
    void closeChat();

    ListKind mListKind = ListKind::PLAYERS;
    /// They become rows one a frame.
    std::deque<Value> mPendingEntries;
};

} // namespace quellan
