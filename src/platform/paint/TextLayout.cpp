/*
 * Breaks a text into lines once, in the constructor, and answers questions about places from the
 * result. `addLine` finds where a line ends, and `place` aligns and records it. `mLefts` has an
 * entry for each gap, one more than there are characters, and `mLines` is sorted by beginning,
 * which the search in `lineAt` needs.
 */
#include "platform/paint/TextLayout.h"

#include "platform/paint/Font.h"
#include "support/Numbers.h"

#include <algorithm>
#include <cstddef>
#include <iterator>
#include <utility>

namespace quellan::platform {

TextLayout::TextLayout(std::u32string text, Font& font, const Options& options)
    : mText(std::move(text)), mFont(&font), mOptions(options), mLefts(mText.size() + 1) {
    // The end itself may begin a line, so an empty text has one line and "ab\n" has two, beginning
    // at 0 and 3.
    for (std::size_t begin = 0; begin <= mText.size();) {
        begin = addLine(begin);
    }
}

double TextLayout::advance(std::size_t index) const {
    return mFont->glyph(mText[index], mOptions.size).advance;
}

std::size_t TextLayout::addLine(std::size_t begin) {
    double width = 0;
    std::size_t lastBlank = begin;
    std::size_t index = begin;
    for (; index < mText.size() && mText[index] != U'\n'; ++index) {
        if (mText[index] == U' ') {
            lastBlank = index;
        }
        width += advance(index);
        // A line keeps at least one character, or a narrow box would never let the loop advance.
        // With characters 10 wide and a box of 35, "ab cd" overflows at index 3 and breaks at the
        // blank, so the next line begins at 3.
        if (mOptions.wrap && width > mOptions.boxWidth && index > begin) {
            const bool atBlank = lastBlank > begin;
            place(begin, atBlank ? lastBlank : index);
            return atBlank ? lastBlank + 1 : index;
        }
    }
    place(begin, index);
    return index + 1;
}

void TextLayout::place(std::size_t begin, std::size_t end) {
    double width = 0;
    for (std::size_t index = begin; index < end; ++index) {
        width += advance(index);
    }
    // A line wider than its box has no room to share out and starts at the left edge.
    const double room = std::max(0.0, mOptions.boxWidth - width);
    double x = 0;
    if (mOptions.align != TextAlign::Left) {
        x = mOptions.align == TextAlign::Center ? room / 2 : room;
    }
    for (std::size_t index = begin; index < end; ++index) {
        mLefts[index] = x;
        x += advance(index);
    }
    // Where a word was cut, the next line overwrites this entry with its own left edge; the line's
    // `right` keeps the value.
    mLefts[end] = x;
    mLines.push_back({begin, end, x});
}

double TextLayout::lineHeight() const {
    return Font::lineHeight(mOptions.size);
}

double TextLayout::width() const {
    return std::ranges::max(mLines, {}, &Line::right).right;
}

const TextLayout::Line& TextLayout::lineAt(std::size_t index) const {
    // The last line that does not begin after the index. The first begins at 0, so there is always
    // one.
    return *std::prev(std::ranges::upper_bound(mLines, index, {}, &Line::begin));
}

Point TextLayout::positionOf(std::size_t index) const {
    index = std::min(index, mText.size());
    return {mLefts[index], static_cast<double>(&lineAt(index) - mLines.data()) * lineHeight()};
}

std::size_t TextLayout::indexAt(Point point) const {
    const int row = std::clamp(floorToInt(point.y / lineHeight()), 0, static_cast<int>(mLines.size()) - 1);
    const Line& line = mLines[row];
    std::size_t index = line.begin;
    // Passes a character once the point is beyond its middle: one 10 wide at 20 is passed from
    // just over 25.
    while (index < line.end && mLefts[index] + advance(index) / 2 < point.x) {
        ++index;
    }
    // Where a long word was cut, the line's end is already the next line's beginning.
    return &lineAt(index) == &line ? index : index - 1;
}

} // namespace quellan::platform
