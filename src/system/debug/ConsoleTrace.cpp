/*
 * Keeps the newest log lines and paints them from the bottom edge upwards. A line takes its colour
 * from its tag when it is logged and carries it along, so painting looks at neither the tags nor
 * their colours.
 */
#include "system/debug/ConsoleTrace.h"

#include "platform/paint/Canvas.h"
#include "support/Numbers.h"
#include "support/Text.h"
#include "system/app/display/TextFormat.h"

#include <fmt/core.h>

#include <cstdint>
#include <string>
#include <string_view>

namespace quellan {
namespace {

constexpr std::uint32_t WHITE = 0xFFFFFF;
/// So many lines are shown even when they do not fit.
constexpr int MIN_SHOWN_LINES = 2;

} // namespace

void ConsoleTrace::log(std::string_view text, std::string_view tag) {
    if (!isTagEnabled(tag)) {
        return;
    }
    const auto color = mTagColors.find(tag);
    mLines.push_back({fmt::format("[{}] {}", tag, text), color != mTagColors.end() ? color->second : WHITE});
    // Lines come one at a time, so dropping a single one is enough: the eleventh pushes out the
    // oldest.
    if (mLines.size() > MAX_LINES) {
        mLines.pop_front();
    }
    invalidate();
}

void ConsoleTrace::setTagHexColor(std::string_view tag, std::string_view color) {
    // The prefix marks the digits as hexadecimal, so "FF0000" is parsed as 0xFF0000.
    mTagColors[std::string(tag)] = toUint(parseNumber(fmt::format("0x{}", color)));
}

void ConsoleTrace::enableTag(std::string_view tag, bool on) {
    if (on) {
        mDisabledTags.erase(std::string(tag));
    } else {
        mDisabledTags.emplace(tag);
    }
}

Rectangle ConsoleTrace::paintedArea() const {
    // The lines that are shown regardless of fit may rise above the tab's top edge, so the area
    // starts at 0 and not at the tab's own y.
    return {position().x, 0, width(), frame().bottom()};
}

void ConsoleTrace::paint(const platform::Canvas& canvas) {
    double top = height();
    int shown = 0;
    for (auto line = mLines.rbegin(); line != mLines.rend(); ++line) {
        const platform::TextLayout layout = TextFormat().layOut(decodeUtf8(line->text), width(), true);
        top -= layout.height();
        if (++shown > MIN_SHOWN_LINES && top < 0) {
            return;
        }
        canvas.drawText(layout, {0, top}, {line->color});
    }
}

} // namespace quellan
