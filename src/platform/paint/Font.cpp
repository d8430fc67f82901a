/*
 * Renders glyphs with FreeType from a font held in memory and caches them by size and character. A
 * failure to load the font, set the size or load the character ends in an empty glyph with no
 * advance, so callers need no error path.
 */
#include "platform/paint/Font.h"

#include <ft2build.h>

#include <cstddef>

#include FT_FREETYPE_H

namespace quellan::platform {
namespace {

constexpr int MAX_SIZE = 512;
constexpr std::size_t MAX_CACHED_GLYPHS = 4096;
constexpr double FIXED_POINT_ONE = 65536;

} // namespace

Font::Font(std::string_view file) {
    if (FT_Init_FreeType(&mLibrary) == 0) {
        FT_New_Memory_Face(mLibrary, reinterpret_cast<const FT_Byte*>(file.data()), static_cast<FT_Long>(file.size()),
                           0, &mFace);
    }
}

Font::~Font() {
    // Closing the library also discards the faces opened from it, so `mFace` needs no call of its
    // own.
    FT_Done_FreeType(mLibrary);
}

const Font::Glyph& Font::glyph(char32_t character, int size) {
    if (const auto found = mGlyphs.find({size, character}); found != mGlyphs.end()) {
        return found->second;
    }
    // The whole cache goes at once, which invalidates every reference given out before.
    if (mGlyphs.size() >= MAX_CACHED_GLYPHS) {
        mGlyphs.clear();
    }
    return mGlyphs[{size, character}] = render(character, size);
}

Font::Glyph Font::render(char32_t character, int size) {
    if (!mFace || size < 1 || size > MAX_SIZE || FT_Set_Pixel_Sizes(mFace, 0, size) != 0 ||
        FT_Load_Char(mFace, character, FT_LOAD_RENDER | FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) {
        return {};
    }
    const FT_GlyphSlotRec& slot = *mFace->glyph;
    // FreeType gives this advance in 1/65536 of a pixel: 786432 means 12 pixels.
    Glyph glyph{.advance = static_cast<double>(slot.linearHoriAdvance) / FIXED_POINT_ONE,
                .left = slot.bitmap_left,
                .top = slot.bitmap_top,
                .width = static_cast<int>(slot.bitmap.width),
                .height = static_cast<int>(slot.bitmap.rows)};
    for (int y = 0; y < glyph.height; ++y) {
        // Rows lie `pitch` bytes apart, which may be more than the width. Copying without the
        // padding lets `Canvas` index by width alone.
        const std::uint8_t* row = slot.bitmap.buffer + y * slot.bitmap.pitch;
        glyph.coverage.insert(glyph.coverage.end(), row, row + glyph.width);
    }
    return glyph;
}

} // namespace quellan::platform
