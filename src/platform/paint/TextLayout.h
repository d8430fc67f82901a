#pragma once

#include "support/Geometry.h"

#include <cstddef>
#include <string>
#include <vector>

namespace quellan::platform {

class Font;

enum class TextAlign { Left, Center, Right };

/// A text broken into lines, with the place of every character. Places count from the top-left
/// corner of the text's box; an index names the gap before a character.
class TextLayout {
public:
    struct Options {
        int size = 12;
        double boxWidth = 0;
        bool wrap = false;
        TextAlign align = TextAlign::Left;
    };

    struct Line {
        std::size_t begin;
        std::size_t end; ///< before the line break or the blank at which the line was wrapped
        double right;
    };

    TextLayout(std::u32string text, Font& font, const Options& options);

    const std::u32string& text() const { return mText; }
    Font& font() const { return *mFont; }
    int size() const { return mOptions.size; }
    /// Never empty.
    const std::vector<Line>& lines() const { return mLines; }
    double lineHeight() const;
    double height() const { return lineHeight() * static_cast<double>(mLines.size()); }
    /// The right edge of the longest line.
    double width() const;

    const Line& lineAt(std::size_t index) const;
    /// The top of the gap.
    Point positionOf(std::size_t index) const;
    /// The gap nearest to the point.
    std::size_t indexAt(Point point) const;

private:
    double advance(std::size_t index) const;
    /// Adds the line that begins at the index, and gives the beginning of the next.
    std::size_t addLine(std::size_t begin);
    void place(std::size_t begin, std::size_t end);

    std::u32string mText;
    Font* mFont;
    Options mOptions;
    std::vector<Line> mLines;
    std::vector<double> mLefts;
};

} // namespace quellan::platform
