#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "system/app/display/StageContainer.h"

namespace quellan {

class ConsoleGraph;
class ConsoleTab;
class StageLabel;

/// The console's display: a panel of tabs along the bottom of the stage and the counters at its left. It takes no
/// input.
class ConsoleOverlay final : public StageContainer {
public:
    void activate();
    void deactivate();
    void showPanel(bool shown) { mPanel->setVisible(shown); }

    const std::vector<Ref<ConsoleTab>>& tabs() const { return mTabs; }
    void addTab(Ref<ConsoleTab> tab);

    void add3DStats(int faces, int drawCalls);
    const std::string& counterText() const;

private:
    void setUp() override;
    void layOut();
    void onFrame();
    void measure();
    void showCounters(double framesPerSecond, double kilobytes);

    Ref<StageContainer> mPanel;
    Ref<StageObject> mPanelBackground;
    std::vector<Ref<ConsoleTab>> mTabs;
    Ref<ConsoleGraph> mFpsGraph;
    Ref<ConsoleGraph> mMemoryGraph;
    Ref<StageLabel> mCounters;
    Ref<StageObject> mCountersBackground;
    std::uint64_t mFrames = 0;
    std::int64_t mLastMeasurement = 0;
    std::int64_t mFaces = 0;
    std::int64_t mDrawCalls = 0;
};

} // namespace quellan
