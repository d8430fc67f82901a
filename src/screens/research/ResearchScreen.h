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
    /// The marker of the tree's root stays while the eras change, so that each of many quick taps on its arrows counts.
    ResearchCenter& rootMarker() const { return *mRootMarker; }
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
    Weak<ResearchCenter> mRootMarker;
    Ref<Countdown> mCountdown;
};

} // namespace quellan
