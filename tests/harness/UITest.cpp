#include "harness/UITest.h"

#include <fmt/core.h>

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "harness/LayoutCheck.h"
#include "system/app/Stage.h"

namespace quellan::test {

testing::AssertionResult layoutIsSound(UIDriver& ui, XDisplayObject* top) {
    constexpr std::pair<int, int> STAGES[] = {{1024, 768}, {1280, 720}, {1680, 720}};
    const int formerWidth = Stage::instance().width();
    const int formerHeight = Stage::instance().height();
    const Ref<XDisplayObject> checked = top ? top : &XUIManager::instance();

    std::vector<std::string> seen;
    std::string report;
    for (const auto& [width, height] : STAGES) {
        ui.resize(width, height);
        for (std::string& problem : layoutProblems(*checked)) {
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
