#pragma once

#include <cstdint>

#include "platform/Picture.h"
#include "support/Geometry.h"

namespace quellan::platform {

class TextLayout;

struct Paint {
    std::uint32_t rgb = 0;
    double alpha = 1;
};

/// Paints into a picture in software. It is a light view: `moved` and `clipped` give another view of
/// the same picture.
class Canvas {
public:
    explicit Canvas(Picture& target);

    /// A view whose origin lies at the point.
    Canvas moved(Point origin) const;
    Canvas clipped(const Rectangle& area) const;

    void fillRectangle(const Rectangle& area, Paint paint, double cornerRadius = 0) const;
    /// One pixel wide.
    void drawLine(Point from, Point to, Paint paint) const;
    /// Pixel for pixel, with its top-left corner at the origin.
    void drawPicture(const Picture& picture) const;
    void drawText(const TextLayout& layout, Point corner, Paint paint) const;

private:
    struct PixelArea {
        int left;
        int top;
        int right;
        int bottom;
    };

    PixelArea visiblePixels(const Rectangle& area) const;
    void blend(int x, int y, std::uint32_t rgb, double alpha) const;

    Picture* mTarget;
    Point mOrigin;
    Rectangle mClip; ///< in the picture's pixels
};

} // namespace quellan::platform
