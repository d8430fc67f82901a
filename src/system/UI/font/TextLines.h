#pragma once

#include <cstddef>
#include <string_view>
#include <vector>

namespace quellan {

class XBitmapFont;

/// A text broken into lines that fit a width. Lines end at spaces and line breaks; a word that is longer than a line is
/// cut.
class TextLines {
public:
    struct Line {
        std::size_t start = 0;
        std::size_t end = 0;  ///< exclusive
        int width = 0;        ///< with the space at which the line was broken
        int spaces = 0;       ///< that one too
        bool wrapped = false; ///< broken at a space, because the next word did not fit
    };

    void scan(std::u32string_view characters, const XBitmapFont& font, double scale, double width);

    const std::vector<Line>& lines() const { return mLines; }
    bool cutsAWord() const { return mCutsAWord; }

private:
    std::vector<Line> mLines;
    bool mCutsAWord = false;
};

} // namespace quellan
