#pragma once

#include <cstdint>
#include <map>
#include <string_view>
#include <utility>
#include <vector>

struct FT_LibraryRec_;
struct FT_FaceRec_;

namespace quellan::platform {

/// A TrueType font, for the little text that is drawn without the GPU. Sizes are in pixels.
class Font {
public:
    struct Glyph {
        double advance = 0;
        int left = 0; ///< from the pen to the bitmap's left edge
        int top = 0;  ///< from the baseline up to the bitmap's top edge
        int width = 0;
        int height = 0;
        std::vector<std::uint8_t> coverage;
    };

    /// The file's bytes must outlive the font. A file that cannot be read gives empty glyphs.
    explicit Font(std::string_view file);
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;
    ~Font();

    /// The reference lasts until the next call.
    const Glyph& glyph(char32_t character, int size);

    /// From the top of a line to its baseline: this centres the capitals in a box of the font's size.
    static double baseline(int size) { return size * 0.83; }
    static double lineHeight(int size) { return size * 1.19; }

private:
    Glyph render(char32_t character, int size);

    FT_LibraryRec_* mLibrary = nullptr;
    FT_FaceRec_* mFace = nullptr;
    std::map<std::pair<int, char32_t>, Glyph> mGlyphs;
};

} // namespace quellan::platform
