// The interface on the null back end, with a list of 50 rows of 35 elements each.

#include <string_view>

#include "Allocations.h"
#include "harness/UIHost.h"
#include "system/UI/XList.h"
#include "system/app/Stage.h"

namespace quellan::bench {
namespace {

// At 96 units a row, 50 rows need 4800 units and the gaps on top, while the list is 1400 high. So
// there is something to scroll.
constexpr int ROWS = 50;

// A row is itself, its ground, a button with its label, an icon, and six cells of five elements.
constexpr std::string_view LIBRARY = R"(<data><library><templates>
    <template name="tBenchText" font="Font2" textsize="28" width="100%" height="40" clickable="false"/>
    <template name="tBenchCell" width="200" height="100%" clickable="false">
        <image image="ui_box" nss="16, 16, 32, 32" width="100%" height="100%" margin="4" color="0x14181F"/>
        <image name="uiImgIcon" image="icon_star" width="40" height="40" halign="right"/>
        <text name="uiTxtLabel" template="tBenchText" text="Revenue"/>
        <text name="uiTxtValue" template="tBenchText" text="1,234,567" valign="bottom"/>
    </template>
    <template name="tBenchRow" width="100%" height="96">
        <image image="ui_box" nss="16, 16, 32, 32" width="100%" height="100%" color="0x222933"/>
        <image image="icon_truck" width="64" height="64" valign="center" animation="wobble"/>
        <element template="tBenchCell" x="100"/><element template="tBenchCell" x="300"/>
        <element template="tBenchCell" x="500"/><element template="tBenchCell" x="700"/>
        <element template="tBenchCell" x="900"/><element template="tBenchCell" x="1100"/>
        <button image="ui_box" width="200" height="88" halign="right">
            <state name="normal" alpha="1"/><state name="pressed" alpha="0.5"/>
            <text name="uiLabel" template="tBenchText" text="Send"/>
        </button>
    </template>
</templates></library></data>)";

// The scene that the benchmarks here share: a shown list, already filled. Each benchmark builds
// its own, so none inherits another's scroll position or rows.
class ListScene : public test::UIHost {
public:
    ListScene() : UIHost(DEFAULT_WIDTH, DEFAULT_HEIGHT, /*realPixels=*/false) {
        addLayoutFile("Bench.xml", LIBRARY);
        loadLibrary("Bench.xml");
        list = &show<XList>(R"(<list width="1600" height="1400" gap="8"/>)");
        fill();
        // These frames run before a benchmark takes over, so that the first work on new rows is
        // not measured with it.
        frames(2);
    }

    // Appends without clearing, so a caller that wants exactly 50 rows must empty the list first.
    void fill() {
        for (int i = 0; i < ROWS; ++i) {
            list->addContainer(make<XContainer>(nullptr, mRow));
        }
    }

    // Weak, so the scene does not keep the list alive by itself.
    Weak<XList> list;

private:
    LayoutRef mRow = templateLayout("tBenchRow");
};

// Nothing changes between the calls, so this is the price of an update with no news.
void ui_idle(benchmark::State& state) {
    ListScene scene;
    measure(state, [&] { scene.root().update(); });
}
BENCHMARK(ui_idle)->Unit(benchmark::kMicrosecond);

// No update runs between the draws, so the figure is for drawing alone.
void ui_draw(benchmark::State& state) {
    ListScene scene;
    measure(state, [&] { scene.root().draw(); });
}
BENCHMARK(ui_draw)->Unit(benchmark::kMicrosecond);

// One iteration builds 50 rows of 35 elements, 1750 in all, and updates them once.
void ui_build(benchmark::State& state) {
    ListScene scene;
    for (auto _ : state) {
        state.PauseTiming();
        // The constructor has filled the list, so even the first iteration has rows to remove.
        scene.list->clearList(true);
        // Collects the removed rows while the timer is paused, or their end could be charged to
        // the build.
        collectGarbage();
        state.ResumeTiming();
        scene.fill();
        scene.root().update();
    }
}
BENCHMARK(ui_build)->Unit(benchmark::kMicrosecond);

/// Whole frames in which the rows follow the pointer up and down.
void ui_scroll_frame(benchmark::State& state) {
    ListScene scene;
    scene.moveTo({50, 1000});
    // The pointer is never released, so each later move drags the list.
    scene.press();
    bool up = false;
    // The flag flips before it is read: the first move goes to 700, the next back to 1000, and so
    // on, 300 units each time.
    measure(state, [&] { scene.moveTo({50, (up = !up) ? 700.0 : 1000.0}); });
}
BENCHMARK(ui_scroll_frame)->Unit(benchmark::kMicrosecond);

void ui_route_touch(benchmark::State& state) {
    using Kind = platform::WindowEvent::Kind;
    ListScene scene;
    measure(state, [] {
        // One iteration is all three events at the same point. The closing MouseUp keeps a press
        // from reaching into the next iteration.
        for (const Kind kind : {Kind::MouseMove, Kind::MouseDown, Kind::MouseUp}) {
            Stage::instance().dispatchInput({.kind = kind, .x = 300, .y = 300});
        }
    });
}
BENCHMARK(ui_route_touch)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace quellan::bench
