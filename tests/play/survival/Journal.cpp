/*
 * Keeps the last steps of a run for failure messages and the names reached in each group for the
 * summary. Warnings from the log join the steps.
 */
#include "play/survival/Journal.h"

#include <fmt/core.h>

#include <cstddef>
#include <cstdlib>
#include <string_view>
#include <utility>
#include <vector>

#include "support/Text.h"

namespace quellan::test {
namespace {

constexpr std::size_t STEPS_KEPT = 12;

} // namespace

// mWarnings is the last member, so the steps exist before a warning can arrive, and outlive the
// sink.
Journal::Journal()
    : mTraces(std::getenv("QUELLAN_TRACE") != nullptr), mWarnings([this](const LogLine& line) {
          if (line.level == LogLevel::Warning) {
              note(fmt::format("warning: {:.200}", line.text));
          }
      }) {}

void Journal::note(std::string step) {
    if (mTraces) {
        fmt::print(stderr, "  {}\n", step);
    }
    mSteps.push_back(std::move(step));
    // The thirteenth step pushes out the first.
    if (mSteps.size() > STEPS_KEPT) {
        mSteps.pop_front();
    }
}

void Journal::detail(std::string_view text) const {
    if (mTraces) {
        fmt::print(stderr, "      {}\n", text);
    }
}

std::string Journal::lastSteps() const {
    return "Last steps:\n  " + join(std::vector(mSteps.begin(), mSteps.end()), "\n  ");
}

std::string Journal::summary() const {
    std::string text;
    for (const auto& [group, names] : mReached) {
        text += fmt::format("{} {}", names.size(), group);
        // Gives "2 screens: Login Root" and a line break when tracing, otherwise "2 screens; ".
        text += mTraces ? ": " + join(std::vector(names.begin(), names.end()), " ") + "\n" : "; ";
    }
    return text;
}

} // namespace quellan::test
