#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "bake/toolbox/Color.h"

namespace quellan::bake {

/// What an image's fourth channel holds, which decides how it is averaged.
enum class Alpha {
    /// Transparent pixels add nothing to the colour.
    Opacity,
    /// A channel like the others (gloss, height).
    Data,
};

/// A picture in memory: four bytes to a pixel (red, green, blue, straight alpha), top row first.
class Image {
public:
    static constexpr int CHANNELS = 4;

    Image() = default;
    /// Transparent black.
    Image(int width, int height);
    Image(int width, int height, const Color& fill);

    /// Asks `shade` for every pixel, in parallel. u and v are the pixel's centre, 0 to 1 from the top left.
    static Image generate(int width, int height, const std::function<Color(double u, double v)>& shade);

    int width() const { return mWidth; }
    int height() const { return mHeight; }
    const std::vector<uint8_t>& bytes() const { return mBytes; }
    uint8_t* pixel(int x, int y) { return &mBytes[(static_cast<size_t>(y) * mWidth + x) * CHANNELS]; }
    const uint8_t* pixel(int x, int y) const { return &mBytes[(static_cast<size_t>(y) * mWidth + x) * CHANNELS]; }

    Color at(int x, int y) const;
    void set(int x, int y, const Color& color);
    /// Filtered linearly; the image repeats.
    Color sample(double u, double v) const;
    bool isOpaque() const;

    /// The part from (x, y) on, all of which must lie within the image.
    Image cropped(int x, int y, int width, int height) const;
    /// Copies `other` to (x, y) and repeats its edge pixels `border` times around it. All of it must fit.
    void paste(const Image& other, int x, int y, int border = 0);
    /// Gives fully transparent pixels the colour of their surroundings, so that filtering draws no dark fringe.
    void bleedColors();

    /// The next mip level.
    Image halved(Alpha alpha = Alpha::Opacity) const;

private:
    int mWidth = 0;
    int mHeight = 0;
    std::vector<uint8_t> mBytes;
};

/// A tangent-space normal map (red along u, green along v, blue up) of a height field whose heights are measured in
/// widths of the image. It tiles when the field does.
Image normalMap(int width, int height, const std::function<double(double u, double v)>& heightAt);

} // namespace quellan::bake
