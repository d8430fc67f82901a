#pragma once

#include <deque>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "support/Log.h"

namespace quellan::test {

/// What a run has done and reached. With QUELLAN_TRACE in the environment, each step is printed as it is taken.
class Journal {
public:
    Journal();

    void note(std::string step);
    /// Only printed, and only when tracing.
    void detail(std::string_view text) const;
    /// For the message of a failure.
    std::string lastSteps() const;

    /// Remembers one of a group, such as the screen "Login".
    void reach(const std::string& group, std::string_view name) { mReached[group].emplace(name); }
    const std::set<std::string>& reached(const std::string& group) { return mReached[group]; }
    /// How many of each group; when tracing, also which.
    std::string summary() const;

private:
    bool mTraces;
    std::deque<std::string> mSteps;
    std::map<std::string, std::set<std::string>> mReached;
    LogSink mWarnings;
};

} // namespace quellan::test
