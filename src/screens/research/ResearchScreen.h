#pragma once

#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

class Countdown;
class ResearchCenter;
class ResearchView;

/// The back screen of the research mode: the layer of the tree's markers, and the bar that counts down to the next
/// research point. The scene owns it.
class ResearchScreen : public VeskScreen {
public:
    explicit ResearchScreen(ResearchView* view);

    std::string_view className() const override { return "screens.research::ResearchScreen"; }
    XDisplayObject& nodeContainer() const { return *mNodeContainer; }
    /// The centre's marker stays while the eras change, so that each of many quick taps on its arrows counts.
    ResearchCenter& showCenter(int era);
    void close() override { gameModes().showMap(); }

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void restartCountdown();
    void refresh();
    void onResearchComplete(XEvent& event);

    Weak<ResearchView> mResearch;
    Weak<XDisplayObject> mNodeContainer;
    Weak<ResearchCenter> mCenter;
    Ref<Countdown> mCountdown;
};

} // namespace quellan
