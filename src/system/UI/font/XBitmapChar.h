#pragma once

#include <map>

#include "support/Geometry.h"

namespace quellan {

/// One glyph of a bitmap font. Lengths are pixels of the font texture; the fields are plain because the text layout
/// reads them in its inner loop.
struct XBitmapChar {
    int charID = 0;
    double xOffset = 0; ///< from the pen to the picture's left edge
    double yOffset = 0; ///< from the line's top to the picture's top edge
    double width = 0;
    double height = 0;
    double xAdvance = 0;
    Rectangle texCords; ///< in fractions of the font texture
    /// By the code of the character before this one. The text layout does not apply them.
    std::map<int, double> kernings;

    void addKerning(int precedingCode, double amount) { kernings[precedingCode] = amount; }

    double getKerning(int precedingCode) const {
        const auto found = kernings.find(precedingCode);
        return found == kernings.end() ? 0 : found->second;
    }
};

} // namespace quellan
