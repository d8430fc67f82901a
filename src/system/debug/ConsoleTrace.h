#pragma once

#include "system/debug/ConsoleTab.h"

#include <cstddef>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>

namespace quellan {

/// The last lines of the log, each in the colour of its tag.
class ConsoleTrace final : public ConsoleTab {
public:
    static constexpr std::size_t MAX_LINES = 10;

    struct Line {
        std::string text;
        std::uint32_t color;
    };

    void log(std::string_view text, std::string_view tag = "APP");
    /// Oldest first.
    const std::deque<Line>& lines() const { return mLines; }

    /// The colour is six hexadecimal digits. It holds for the lines to come.
    void setTagHexColor(std::string_view tag, std::string_view color);
    bool isTagEnabled(std::string_view tag) const { return !mDisabledTags.contains(tag); }
    void enableTag(std::string_view tag, bool on);

    Rectangle paintedArea() const override;
    void paint(const platform::Canvas& canvas) override;

private:
    std::deque<Line> mLines;
    std::set<std::string, std::less<>> mDisabledTags;
    std::map<std::string, std::uint32_t, std::less<>> mTagColors;
};

} // namespace quellan
