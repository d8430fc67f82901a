#pragma once

#include <string>
#include <string_view>

#include "support/Log.h"

namespace quellan::test {

/// Any logged warning fails the running test, except while one of these lives whose text the warning contains.
/// The empty text matches every warning.
class AllowWarnings {
public:
    explicit AllowWarnings(std::string text = {});
    ~AllowWarnings();
    AllowWarnings(const AllowWarnings&) = delete;
    AllowWarnings& operator=(const AllowWarnings&) = delete;

    int count() const { return mCount; }
    const std::string& text() const { return mText; }

    /// Counts the warning with all that match it; false when none does.
    static bool claim(std::string_view warning);

private:
    std::string mText;
    int mCount = 0;
};

/// The same, and the test fails unless such a warning comes.
class ExpectWarning : public AllowWarnings {
public:
    using AllowWarnings::AllowWarnings;
    ~ExpectWarning();
};

} // namespace quellan::test
