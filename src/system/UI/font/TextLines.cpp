/*
 * Breaks a text greedily in one pass, summing glyph advances and remembering the last space as the
 * place to fall back to when the width is exceeded.
 */
#include "system/UI/font/TextLines.h"

#include <cstddef>

#include "support/Numbers.h"
#include "system/UI/font/XBitmapFont.h"

namespace quellan {

void TextLines::scan(std::u32string_view characters, const XBitmapFont& font, double scale, double width) {
    mLines.clear();
    mCutsAWord = false;
    const int limit = toInt(width);
    Line line; // its end and width are those of the last place at which it could be broken
    double x = 0;

    for (std::size_t i = 0; i < characters.size(); ++i) {
        const int code = static_cast<int>(characters[i]);
        const double before = x;
        if (const XBitmapChar* glyph = font.getChar(code)) {
            x += glyph->xAdvance * scale;
        }

        const bool isSpace = code == XBitmapFont::CHARCODE_SPACE;
        const bool isBreak = code == XBitmapFont::CHARCODE_NEWLINE || code == XBitmapFont::CHARCODE_CARRIAGE_RETURN;
        if (isSpace || isBreak) {
            line.end = i;
            line.width = toInt(x);
            line.spaces += isSpace ? 1 : 0;
        }
        // A NaN x, as a glyph without an advance gives, compares false here and so never forces a
        // wrap.
        if (!isBreak && !(x > limit)) {
            continue;
        }

        const bool insideWord = !isBreak && line.spaces == 0;
        if (insideWord) {
            line.end = i;
            line.width = toInt(before);
            mCutsAWord = true;
        }
        line.wrapped = !isBreak && !insideWord;
        mLines.push_back(line);
        // Keeps what was already measured past the break. With advances of 10 and a width of 50,
        // "ab cdef" overflows at e with 60; the line takes 30, and "cde" starts the next with 30.
        x -= line.width;
        // The space or line break is skipped, but a character that forced a cut opens the next
        // line.
        line = {.start = insideWord ? i : line.end + 1};
    }

    // The rest is added even when it is empty, so there is at least one line.
    line.end = characters.size();
    line.width = toInt(x);
    mLines.push_back(line);
}

} // namespace quellan
