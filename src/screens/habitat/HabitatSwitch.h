#pragma once

#include <string_view>
#include <vector>

#include "screens/VeskScreen.h"

namespace quellan {

class Avatar;
class HabitatView;

/// The owner bar: it names the player whose habitat is shown, steps through the guild's habitats and, with a plus
/// account, collects all that is ready at one press.
class HabitatSwitch : public VeskScreen {
public:
    HabitatSwitch() : VeskScreen({.closeable = false}) {}

    std::string_view className() const override { return "screens.habitat::HabitatSwitch"; }
    void close() override { gameModes().showMap(); }
    void setPlayerId(int playerId);

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void showCurrentView();
    void setView(HabitatView* view);
    void showOwner(std::string_view name);
    void updateIndicators();
    void setIndicator(std::string_view name, bool on);
    void step(int by);
    void collectAll(XButton& button);

    std::vector<int> mMembers;
    int mIndex = 0;
    /// Empty while the next one loads.
    Weak<HabitatView> mShownView;
    Weak<Avatar> mAvatar;
};

} // namespace quellan
