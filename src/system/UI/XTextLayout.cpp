// XText: from the text to its glyph quads.

#include <algorithm>
#include <cstddef>
#include <string_view>

#include "support/Numbers.h"
#include "support/Text.h"
#include "system/UI/XText.h"
#include "system/UI/font/XBitmapFont.h"
#include "system/UI/rendering/XUIRenderer.h"
#include "system/gfx/texture/BaseTexture.h"

namespace quellan {

namespace {

constexpr double SHADOW_OFFSET = 2;
constexpr double SHADOW_ALPHA = 0.5;
/// A box that was sized from a measured text holds it, whatever the rounding.
constexpr double ROUNDING_SLACK = 1e-6;

/// More than any canvas holds.
constexpr double UNLIMITED = 1e6;

/// A price that lost its last digits would be another price, so a figure is drawn smaller instead.
bool isFigure(std::u32string_view characters) {
    const auto isDigit = [](char32_t code) { return code >= U'0' && code <= U'9'; };
    // Everything from 'A' up counts as a letter except ~ and the minus sign, so -1,250 is a figure
    // while 12k and 12 € are not.
    const auto isLetter = [](char32_t code) { return code >= U'A' && code != U'~' && code != U'−'; };
    return std::ranges::any_of(characters, isDigit) && std::ranges::none_of(characters, isLetter);
}

/// Where something starts that leaves `room` unused.
double alignedStart(XAlign align, XAlign farEnd, double room) {
    if (align == XAlign::Center) {
        return room / 2;
    }
    return align == farEnd ? room : 0;
}

} // namespace

struct XText::Pen {
    const XBitmapFont& font;
    double scale;
    double alpha;
    double y; ///< the line's top, from the pivot
    int nextQuad = 0;
};

void XText::updateVertices() {
    const XBitmapFont* font = getBitmapFont(mFont);
    if (!font || !font->valid()) {
        return;
    }
    if (texture() != font->texture().get()) {
        setTexture(font->texture());
    }
    requestRenderDisplayObject(texture());

    const Rectangle& box = bounds();
    const double scale = mTextSize / font->size();
    // The scan may change mShrink, so it has to come before shownScale is worked out.
    if (mLinesDirty || !linesSuit(box.width)) {
        scan(*font, scale, box.width);
    }

    const auto& lines = mLines.lines();
    const double shownScale = scale * mShrink;
    const double lineHeight = font->lineHeight() * shownScale;
    const auto lineCount = static_cast<double>(lines.size());
    const int shown = toInt(std::min(box.height / lineHeight + ROUNDING_SLACK, lineCount));
    mTextHeight = lineCount * lineHeight;
    mTextWidth = 0;
    // linesSuit reads this on a later pass, when it decides whether a narrower box may keep its
    // lines. An empty text always fits.
    mFitsBox = mCharacters.empty() || (shown == lineCount && !mLines.cutsAWord());

    // The room is held at 0 or more, so a text higher than its box starts at the top edge instead
    // of above it. A text of 60 centred in a box of 100 starts at 20.
    const double top = alignedStart(mTextVAlign, XAlign::Bottom, std::max(0.0, box.height - mTextHeight));
    Pen pen{*font, shownScale, glyphAlpha(), top - pivotY()};
    mRenderer->setMaxQuadIndex(0);
    mRenderer->reserveQuads(mCharacters.size() * (shadow() ? 2 : 1));
    for (int i = 0; i < shown; ++i) {
        mTextWidth = std::max(mTextWidth, writeLine(lines[static_cast<std::size_t>(i)], pen));
        pen.y += lineHeight;
    }
}

// A box that shrinks round its measured text keeps the lines; they are broken anew when it grows or cuts into them.
bool XText::linesSuit(double width) const {
    // The one unit of slack allows for a rounded size. Lines scanned at 300 whose text is 120.4
    // wide stay for a box of 120, since 121 covers them; at 119 they are scanned again.
    return width == mScannedWidth || (width < mScannedWidth && width + 1 >= mTextWidth && mFitsBox);
}

void XText::scan(const XBitmapFont& font, double scale, double width) {
    mCharacters.clear();
    const bool masked = showAsPassword();
    const auto isDrawn = [&](char32_t code) { return code < U' ' || font.getChar(static_cast<int>(code)); };
    for (std::string_view rest = text(); !rest.empty();) {
        const char32_t character = takeCharacter(rest);
        // Codes below the space, such as line breaks, are kept for the line scan though they may
        // have no glyph; writeLine skips those that have none. Masking replaces them too.
        mCharacters += masked ? PASSWORD_CHAR_CODE : isDrawn(character) ? character : UNKNOWN_CHAR_CODE;
    }
    mLines.scan(mCharacters, font, scale, width);
    mShrink = 1;
    if (mLines.cutsAWord() && isFigure(mCharacters)) {
        // The figure is first measured at full size with no limit on its width, then scanned again
        // at the scale that fits. A width of 99 and a figure of 131 give 99 / 132 = 0.75, so it
        // ends up 98.25 wide; the added 1 keeps it just inside the box.
        mLines.scan(mCharacters, font, scale, UNLIMITED);
        mShrink = width / (mLines.lines().front().width + 1);
        mLines.scan(mCharacters, font, scale * mShrink, width);
    }
    mScannedWidth = width;
    mLinesDirty = false;
}

double XText::writeLine(const TextLines::Line& line, Pen& pen) {
    const double room = mBounds.width - line.width;
    const double left = alignedStart(mTextHAlign, XAlign::Right, room) - pivotX();
    const XBitmapChar* space = pen.font.getChar(XBitmapFont::CHARCODE_SPACE);
    double spaceStep = space ? space->xAdvance * pen.scale : 0;
    // The room and the normal width of the counted spaces are shared among one space fewer: room
    // 20, step 5 and 5 spaces give 45 / 4 = 11.25. A line with a single space keeps its step,
    // which also keeps the divisor above zero.
    if (mTextHAlign == XAlign::Block && line.wrapped && line.spaces > 1) {
        spaceStep = (room + spaceStep * line.spaces) / (line.spaces - 1);
    }

    double x = 0;
    for (std::size_t i = line.start; i < line.end; ++i) {
        const XBitmapChar* glyph = pen.font.getChar(static_cast<int>(mCharacters[i]));
        if (glyph) {
            writeGlyph(*glyph, left + x, pen);
            x += glyph == space ? spaceStep : glyph->xAdvance * pen.scale;
        }
    }
    return x;
}

void XText::writeGlyph(const XBitmapChar& glyph, double x, Pen& pen) {
    const Rectangle quad{x + glyph.xOffset * pen.scale, pen.y + glyph.yOffset * pen.scale, glyph.width * pen.scale,
                         glyph.height * pen.scale};
    if (shadow()) {
        const Rectangle moved{quad.x + SHADOW_OFFSET, quad.y + SHADOW_OFFSET, quad.width, quad.height};
        // The shadow takes the lower index, directly before its glyph. Its offset is not scaled,
        // so shrunken text keeps the full distance.
        mRenderer->setQuad(pen.nextQuad++, moved, glyph.texCords, 0x000000, SHADOW_ALPHA * pen.alpha);
    }
    mRenderer->setQuad(pen.nextQuad++, quad, glyph.texCords, mTextColor, pen.alpha);
}

} // namespace quellan
