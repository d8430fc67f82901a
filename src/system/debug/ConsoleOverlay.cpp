/*
 * Lays a panel of tabs along the bottom of the stage and shows a block of counters above it. The
 * stage's frame event drives it: each tenth frame is measured into the counters and both graphs,
 * and each twentieth also redraws the graphs. Faces and draw calls gather between two frame
 * events. A resize of the stage or a new tab lays the panel out again.
 */
#include "system/debug/ConsoleOverlay.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstdint>
#include <string>
#include <utility>

#include "platform/device/DesktopFacts.h"
#include "system/app/Stage.h"
#include "system/app/display/StageLabel.h"
#include "system/app/display/StageShape.h"
#include "system/debug/Console.h"
#include "system/debug/ConsoleGraph.h"
#include "system/debug/ConsoleTrace.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr int FRAMES_PER_MEASUREMENT = 10;
constexpr int FRAMES_PER_REDRAW = 20;
constexpr double MARGIN = 10;
constexpr double BORDER = 2;
constexpr double CORNER_RADIUS = 5;
// The height of 0 is a placeholder; showCounters() sets the real one from the text.
constexpr Rectangle COUNTERS_FRAME{10, 50, 300, 0};

// Grows the area on all four sides: {10, 20, 100, 50} becomes {8, 18, 104, 54}.
Rectangle withBorder(const Rectangle& area) {
    return {area.x - BORDER, area.y - BORDER, area.width + 2 * BORDER, area.height + 2 * BORDER};
}

// Rounds by way of scientific notation: 143 becomes 1.4e+02 and so 140, and 59.7 becomes 60.
std::string twoSignificantDigits(double value) {
    return numberToText(parseNumber(fmt::format("{:.1e}", value)));
}

} // namespace

void ConsoleOverlay::setUp() {
    StageContainer::setUp();
    mPanel = make<StageContainer>();
    mPanelBackground = make<StageShape>(platform::Paint{0, 0.5}, CORNER_RADIUS);
    mMemoryGraph = make<ConsoleGraph>("Memory", 0x7070FF, "KB");
    mFpsGraph = make<ConsoleGraph>("FPS", 0xAFAF00);
    mCountersBackground = make<StageShape>(platform::Paint{0, 0.7}, 0);
    mCounters = make<StageLabel>(TextFormat{.color = 0xFFFFFF});
    mCounters->setFrame(COUNTERS_FRAME);

    addChild(mPanel);
    mPanel->addChild(mPanelBackground);
    // Adding a tab lays out at once, so the panel and its background must exist before this.
    addTab(mMemoryGraph);
    addTab(mFpsGraph);
    addTab(&Console::trace());
    addChild(mCountersBackground);
    addChild(mCounters);
    activate();
}

void ConsoleOverlay::activate() {
    // Count and time restart together, so the first measurement after a pause spans ten frames and
    // not the pause.
    mFrames = 0;
    mLastMeasurement = Utils::freshTimer();
    registerXEventListener(Stage::instance(), Stage::ENTER_FRAME, &ConsoleOverlay::onFrame);
    registerXEventListener(Stage::instance(), Stage::RESIZE, &ConsoleOverlay::layOut);
    // A resize goes unnoticed while the listeners are released, so the layout is caught up here.
    layOut();
}

void ConsoleOverlay::deactivate() {
    releaseXEventListeners(Stage::existing());
}

void ConsoleOverlay::addTab(Ref<ConsoleTab> tab) {
    mPanel->addChild(tab);
    mTabs.push_back(std::move(tab));
    layOut();
}

void ConsoleOverlay::layOut() {
    const Stage& stage = Stage::instance();
    // On a stage of 800 by 600 this is {10, 490, 780, 100}. The tabs all get this same area and
    // lie over one another.
    const Rectangle panel{MARGIN, stage.height() - MARGIN - Console::PANEL_HEIGHT, stage.width() - 2 * MARGIN,
                          Console::PANEL_HEIGHT};
    mPanelBackground->setFrame(withBorder(panel));
    for (const auto& tab : mTabs) {
        tab->resize(panel);
    }
}

void ConsoleOverlay::add3DStats(int faces, int drawCalls) {
    mFaces += faces;
    mDrawCalls += drawCalls;
}

void ConsoleOverlay::onFrame() {
    if (++mFrames % FRAMES_PER_MEASUREMENT == 0) {
        measure();
    }
    // Cleared on each frame, after any measurement, so the counters show the load of a single
    // frame and not the sum of ten.
    mFaces = 0;
    mDrawCalls = 0;
}

void ConsoleOverlay::measure() {
    const std::int64_t now = Utils::freshTimer();
    // Ten frames in 160 ms give 10 * 1000 / 160 = 62.5. The lower bound of 1 prevents a division
    // by zero when the timer has not moved.
    const double framesPerSecond =
        FRAMES_PER_MEASUREMENT * 1000.0 / std::max<std::int64_t>(1, now - std::exchange(mLastMeasurement, now));
    const double kilobytes = static_cast<double>(platform::memoryInUse()) / 1024;
    showCounters(framesPerSecond, kilobytes);
    // Every second measurement redraws, as 20 is twice 10; the values between are stored all the
    // same.
    const bool draw = mFrames % FRAMES_PER_REDRAW == 0;
    mFpsGraph->addValue(framesPerSecond, draw);
    mMemoryGraph->addValue(kilobytes, draw);
}

void ConsoleOverlay::showCounters(double framesPerSecond, double kilobytes) {
    std::string text = fmt::format("{}FPS\n{}KB\n{} faces\n{} drawcalls", twoSignificantDigits(framesPerSecond),
                                   toFixed(kilobytes, 2), mFaces, mDrawCalls);
    for (const auto& [label, value] : Console::extraInfo().members()) {
        text += fmt::format("\n{} {}", value.toText(), label);
    }
    mCounters->setText(std::move(text));
    // Read after the text is set, so that it measures the new lines. The label keeps its fixed
    // width, while the background follows the width of the text.
    const platform::TextLayout layout = mCounters->layout();
    mCounters->setSize(COUNTERS_FRAME.width, layout.height());
    mCountersBackground->setFrame(withBorder({COUNTERS_FRAME.x, COUNTERS_FRAME.y, layout.width(), layout.height()}));
}

const std::string& ConsoleOverlay::counterText() const {
    return mCounters->text();
}

} // namespace quellan
