/*
 * Paints rectangles, lines, pictures and text into the bytes of a `Picture`. Shapes come in the
 * view's own coordinates; `mOrigin` shifts them into the picture, `mClip` cuts them, and `blend`
 * mixes the colour into each pixel that is left. Views are small copies that point to the same
 * picture, so it has to outlive them all.
 */
#include "platform/paint/Canvas.h"

#include "platform/paint/Font.h"
#include "platform/paint/TextLayout.h"
#include "support/Numbers.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <cstring>

namespace quellan::platform {
namespace {

constexpr double OPAQUE = 255;

/// How much of the pixel around the point lies in a rectangle with rounded corners.
double roundedCoverage(Point point, const Rectangle& area, double radius) {
    // How far the point lies outside the area shrunk by the radius, on each axis. Both are
    // positive only in the corner squares; elsewhere the pixel counts in full. With radius 4 and a
    // corner at 0,0, the point 1.5,0.5 gives 2.5 and 3.5, a distance of about 4.3, and so a
    // coverage of about 0.2.
    const double dx = std::max({area.x + radius - point.x, point.x - area.right() + radius, 0.0});
    const double dy = std::max({area.y + radius - point.y, point.y - area.bottom() + radius, 0.0});
    return dx > 0 && dy > 0 ? std::clamp(radius + 0.5 - std::hypot(dx, dy), 0.0, 1.0) : 1;
}

// Adds a half and cuts off the fraction, so the value has to lie between 0 and 255.
std::uint8_t nearestByte(double value) {
    // NOLINTNEXTLINE(bugprone-incorrect-roundings): never negative, and this runs for every pixel.
    return static_cast<std::uint8_t>(value + 0.5);
}

} // namespace

// The clip starts as the whole picture, and `clipped` can only narrow it.
Canvas::Canvas(Picture& target)
    : mTarget(&target), mClip{0, 0, static_cast<double>(target.width), static_cast<double>(target.height)} {}

Canvas Canvas::moved(Point origin) const {
    Canvas view = *this;
    // The clip stays where it is, because it is kept in the picture's pixels and not relative to
    // the origin.
    view.mOrigin = mOrigin + origin;
    return view;
}

Canvas Canvas::clipped(const Rectangle& area) const {
    Canvas view = *this;
    view.mClip = intersect(mClip, {area.x + mOrigin.x, area.y + mOrigin.y, area.width, area.height});
    return view;
}

Canvas::PixelArea Canvas::visiblePixels(const Rectangle& area) const {
    const Rectangle visible = clipped(area).mClip;
    if (visible.isEmpty()) {
        return {};
    }
    // Both edges are rounded the same way and the right and bottom ones are left out, so
    // rectangles that share an edge neither overlap nor leave a gap.
    return {roundToInt(visible.x), roundToInt(visible.y), roundToInt(visible.right()), roundToInt(visible.bottom())};
}

void Canvas::blend(int x, int y, std::uint32_t rgb, double alpha) const {
    // Written as a negation so that NaN is turned away too. A positive alpha also keeps the
    // divisor below from being zero.
    if (!(alpha > 0) || !mTarget->contains(x, y)) {
        return;
    }
    std::uint8_t* pixel = mTarget->pixels.data() + mTarget->offsetOf(x, y);
    // The share of the old pixel that still shows through. The stored colours are not multiplied
    // by alpha, hence the division by the new total. Painting 200 at alpha 0.5 over an opaque 100
    // gives (100 + 50) / 1 = 150.
    const double below = pixel[3] / OPAQUE * (1 - alpha);
    for (int channel = 0; channel < 3; ++channel) {
        const double value = (rgb >> (16 - 8 * channel)) & 0xFF;
        pixel[channel] = nearestByte((value * alpha + pixel[channel] * below) / (alpha + below));
    }
    pixel[3] = nearestByte((alpha + below) * OPAQUE);
}

void Canvas::fillRectangle(const Rectangle& area, Paint paint, double cornerRadius) const {
    const PixelArea pixels = visiblePixels(area);
    for (int y = pixels.top; y < pixels.bottom; ++y) {
        for (int x = pixels.left; x < pixels.right; ++x) {
            // The pixel's centre is taken back into the view's coordinates, in which the area is
            // given.
            const double coverage =
                cornerRadius > 0 ? roundedCoverage(Point{x + 0.5, y + 0.5} - mOrigin, area, cornerRadius) : 1;
            blend(x, y, paint.rgb, paint.alpha * coverage);
        }
    }
}

void Canvas::drawLine(Point from, Point to, Paint paint) const {
    // One step for each pixel of the longer side, so neighbouring points leave no gap: from 0,0 to
    // 5,2 there are 5 steps of 1,0.4. At least one step keeps the division below valid when both
    // ends are the same.
    const int steps = std::max(1, ceilToInt(std::max(std::fabs(to.x - from.x), std::fabs(to.y - from.y))));
    for (int step = 0; step <= steps; ++step) {
        const Point point = mOrigin + from + (to - from) * (static_cast<double>(step) / steps);
        if (mClip.contains(point)) {
            blend(floorToInt(point.x), floorToInt(point.y), paint.rgb, paint.alpha);
        }
    }
}

void Canvas::drawPicture(const Picture& picture) const {
    // The origin is rounded first and the area is given relative to the unrounded one, so
    // `visiblePixels` lands on whole pixels again. An origin of 10.4 gives left 10 and an area at
    // -0.4.
    const int left = roundToInt(mOrigin.x);
    const int top = roundToInt(mOrigin.y);
    const PixelArea pixels = visiblePixels(
        {left - mOrigin.x, top - mOrigin.y, static_cast<double>(picture.width), static_cast<double>(picture.height)});
    for (int y = pixels.top; y < pixels.bottom; ++y) {
        // The clip may have cut the left columns and top rows, so reading starts that far into the
        // source.
        const std::uint8_t* source = picture.pixels.data() + picture.offsetOf(pixels.left - left, y - top);
        std::uint8_t* target = mTarget->pixels.data() + mTarget->offsetOf(pixels.left, y);
        for (int x = pixels.left; x < pixels.right; ++x) {
            // An opaque pixel replaces what is below, so it is copied without any mixing. This
            // path skips the bounds check in `blend` and relies on the clip staying within the
            // picture.
            if (source[3] == OPAQUE) {
                std::memcpy(target, source, Picture::BYTES_PER_PIXEL);
            } else {
                blend(x, y, source[0] << 16 | source[1] << 8 | source[2], source[3] / OPAQUE);
            }
            source += Picture::BYTES_PER_PIXEL;
            target += Picture::BYTES_PER_PIXEL;
        }
    }
}

void Canvas::drawText(const TextLayout& layout, Point corner, Paint paint) const {
    // The layout gives the tops of lines, while glyphs are placed from the baseline.
    const Point pen = mOrigin + corner + Point{0, Font::baseline(layout.size())};
    for (std::size_t index = 0; index < layout.text().size(); ++index) {
        if (layout.text()[index] == U'\n') {
            continue;
        }
        // The reference lasts until the next glyph is asked for; `positionOf` reads stored places
        // and asks for none.
        const Font::Glyph& glyph = layout.font().glyph(layout.text()[index], layout.size());
        const Point position = pen + layout.positionOf(index);
        const int left = roundToInt(position.x) + glyph.left;
        // The glyph's top counts upwards from the baseline, but y grows downwards.
        const int top = roundToInt(position.y) - glyph.top;
        const PixelArea pixels = visiblePixels(
            {left - mOrigin.x, top - mOrigin.y, static_cast<double>(glyph.width), static_cast<double>(glyph.height)});
        for (int y = pixels.top; y < pixels.bottom; ++y) {
            for (int x = pixels.left; x < pixels.right; ++x) {
                blend(x, y, paint.rgb, paint.alpha * glyph.coverage[(y - top) * glyph.width + x - left] / OPAQUE);
            }
        }
    }
}

} // namespace quellan::platform
