/*
 * Loads a font from memory through FreeType and turns single characters into white pictures whose
 * opacity is the glyph's coverage. The constructor prepares library, face and size once, and
 * `glyph` then reuses the face's single glyph slot. Loading a character overwrites that slot, so
 * its pixels are copied into an image before returning, and one object must not serve several
 * threads at once.
 */
#include "bake/fonts/Typeface.h"

#include <ft2build.h>

#include <stdexcept>
#include <utility>

#include FT_FREETYPE_H
#include FT_OUTLINE_H

namespace quellan::bake::fonts {

namespace {

/// FreeType counts in 64ths of a pixel.
constexpr double SUBPIXELS = 64;

} // namespace

Typeface::Typeface(Source file, int emPixels, double weight) : mFile(std::move(file)), mWeight(weight) {
    FT_Library library = nullptr;
    if (FT_Init_FreeType(&library) != 0) {
        throw std::runtime_error("cannot start FreeType");
    }
    mLibrary.reset(library, FT_Done_FreeType);
    FT_Face face = nullptr;
    // FreeType reads the bytes in place, so `mFile` must outlive the face.
    if (FT_New_Memory_Face(library, reinterpret_cast<const FT_Byte*>(mFile.text.data()),
                           static_cast<FT_Long>(mFile.text.size()), 0, &face) != 0) {
        mFile.fail(1, "is not a font");
    }
    mFace.reset(face, FT_Done_Face);
    FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(emPixels));
}

std::optional<Glyph> Typeface::glyph(char32_t code) const {
    // No hinting: the glyphs are drawn at every size but this one.
    const FT_UInt index = FT_Get_Char_Index(mFace.get(), code);
    // Index 0 means that the font lacks the character.
    if (index == 0 || FT_Load_Glyph(mFace.get(), index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) {
        return std::nullopt;
    }
    const FT_GlyphSlot slot = mFace->glyph;
    // A weight of 0.6 becomes 38 units; the advance below grows by the same weight.
    FT_Outline_Embolden(&slot->outline, static_cast<FT_Pos>(mWeight * SUBPIXELS));
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0) {
        return std::nullopt;
    }
    const FT_Bitmap& bitmap = slot->bitmap;
    Image image(static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows));
    for (int y = 0; y < image.height(); ++y) {
        for (int x = 0; x < image.width(); ++x) {
            image.set(x, y, Color::grey(1, bitmap.buffer[y * bitmap.pitch + x] / 255.0));
        }
    }
    return Glyph{code, std::move(image), slot->bitmap_left, slot->bitmap_top, slot->advance.x / SUBPIXELS + mWeight};
}

} // namespace quellan::bake::fonts
