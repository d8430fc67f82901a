#pragma once

#include <memory>
#include <optional>

#include "bake/frame/Source.h"
#include "bake/toolbox/Image.h"

struct FT_LibraryRec_;
struct FT_FaceRec_;

namespace quellan::bake::fonts {

/// One character as a white picture, with its place relative to the pen on the baseline, in pixels.
struct Glyph {
    char32_t code = 0;
    Image image;
    int left = 0;
    /// How far the picture's top edge lies above the baseline.
    int top = 0;
    double advance = 0;
};

/// An outline font at one size.
class Typeface {
public:
    /// `weight` thickens the strokes by that many pixels.
    Typeface(Source file, int emPixels, double weight);

    /// Nothing when the font lacks the character.
    std::optional<Glyph> glyph(char32_t code) const;

private:
    Source mFile;
    double mWeight;
    std::shared_ptr<FT_LibraryRec_> mLibrary;
    std::shared_ptr<FT_FaceRec_> mFace;
};

} // namespace quellan::bake::fonts
