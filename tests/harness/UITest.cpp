/*
 * Checks one element tree at three stage sizes and gathers what it finds into a single gtest
 * result. At each size the order is fixed: resize, narrow the vertical lists, run a frame so that
 * both take effect, then collect the problems.
 */
#include "harness/UITest.h"

#include <fmt/core.h>

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "harness/LayoutCheck.h"
#include "system/UI/XList.h"
#include "system/app/Stage.h"

namespace quellan::test {

namespace {

/// Any list may have one more row than fits, and its rows must bear that.
void takeRoomForScrollBars(XDisplayObject& top) {
    constexpr double BAR_ROOM = 12;
    forEachShown(top, [](XDisplayObject& element) {
        if (const auto* list = dynamic_cast<XList*>(&element); list && list->vertical()) {
            element.find("uiClipList")->setMarginRight(BAR_ROOM);
        }
    });
}

} // namespace

testing::AssertionResult layoutIsSound(UIDriver& ui, XDisplayObject* top) {
    constexpr std::pair<int, int> STAGES[] = {{1024, 768}, {1280, 720}, {1680, 720}};
    const int formerWidth = Stage::instance().width();
    const int formerHeight = Stage::instance().height();
    // Held for the whole check, since frames run in between and could drop the element.
    const Ref<XDisplayObject> checked = top ? top : &XUIManager::instance();

    std::vector<std::string> seen;
    std::string report;
    for (const auto& [width, height] : STAGES) {
        ui.resize(width, height);
        takeRoomForScrollBars(*checked);
        ui.frame();
        for (std::string& problem : layoutProblems(*checked)) {
            // A problem is known by its whole text. One that shows at 1024 x 768 and again at 1280
            // x 720 is listed once, under 1024 x 768.
            if (std::ranges::find(seen, problem) == seen.end()) {
                report += fmt::format("\n  at {} x {}: {}", width, height, problem);
                seen.push_back(std::move(problem));
            }
        }
    }
    ui.resize(formerWidth, formerHeight);
    return report.empty() ? testing::AssertionSuccess() : testing::AssertionFailure() << report;
}

} // namespace quellan::test
