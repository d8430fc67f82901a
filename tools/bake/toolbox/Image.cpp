/*
 * Stores pictures as 8-bit channels and does the arithmetic on them. Colours as doubles enter
 * through toByte and leave through Image::at, while cropping, pasting and bleeding copy raw
 * pixels. The access by pixel() is unchecked, so callers must keep coordinates inside the image;
 * paste alone tests its bounds. Image::generate, and normalMap on top of it, call the given
 * function from several threads, so that function must not change shared state without a lock.
 */
#include "bake/toolbox/Image.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <stdexcept>

#include "bake/frame/Parallel.h"

namespace quellan::bake {

namespace {

constexpr int ALPHA = 3;

// Rounds to the nearest step: 0.5 gives 127.5 + 0.5 = 128. Values above 1 become 255, and anything
// not greater than 0, NaN included, becomes 0.
uint8_t toByte(double channel) {
    // NOLINTNEXTLINE(bugprone-incorrect-roundings): never negative, and too hot for lround.
    return channel > 0 ? static_cast<uint8_t>(std::min(channel, 1.0) * 255 + 0.5) : 0;
}

// The remainder of a negative number is negative in C++, hence the second step: index -1 of 8
// gives -1 + 8 = 7.
int wrapped(int index, int size) {
    return (index % size + size) % size;
}

void average(const std::array<const uint8_t*, 4>& pixels, Alpha alpha, uint8_t* result) {
    const int alphaSum = pixels[0][ALPHA] + pixels[1][ALPHA] + pixels[2][ALPHA] + pixels[3][ALPHA];
    // Weighting is skipped when all four are clear, which would divide by zero, and when all are
    // opaque, where it changes nothing. One opaque pixel of red 200 among three clear black ones
    // gives (200 * 255 + 127) / 255 = 200; a plain mean would darken it to 50.
    const bool weighted = alpha == Alpha::Opacity && alphaSum > 0 && alphaSum < 4 * 255;
    for (int channel = 0; channel < ALPHA; ++channel) {
        int sum = 0;
        for (const uint8_t* pixel : pixels) {
            sum += pixel[channel] * (weighted ? pixel[ALPHA] : 1);
        }
        result[channel] = static_cast<uint8_t>(weighted ? (sum + alphaSum / 2) / alphaSum : (sum + 2) / 4);
    }
    result[ALPHA] = static_cast<uint8_t>((alphaSum + 2) / 4);
}

} // namespace

Image::Image(int width, int height)
    : mWidth(width), mHeight(height), mBytes(static_cast<size_t>(width) * height * CHANNELS) {}

Image::Image(int width, int height, const Color& fill) : Image(width, height) {
    const std::array<uint8_t, CHANNELS> value{toByte(fill.r), toByte(fill.g), toByte(fill.b), toByte(fill.a)};
    for (size_t offset = 0; offset < mBytes.size(); offset += CHANNELS) {
        std::memcpy(&mBytes[offset], value.data(), CHANNELS);
    }
}

Image Image::generate(int width, int height, const std::function<Color(double, double)>& shade) {
    Image image(width, height);
    parallelFor(height, [&](int y) {
        for (int x = 0; x < width; ++x) {
            image.set(x, y, shade((x + 0.5) / width, (y + 0.5) / height));
        }
    });
    return image;
}

Color Image::at(int x, int y) const {
    const uint8_t* p = pixel(x, y);
    return {p[0] / 255.0, p[1] / 255.0, p[2] / 255.0, p[ALPHA] / 255.0};
}

void Image::set(int x, int y, const Color& color) {
    uint8_t* p = pixel(x, y);
    p[0] = toByte(color.r);
    p[1] = toByte(color.g);
    p[2] = toByte(color.b);
    p[ALPHA] = toByte(color.a);
}

Color Image::sample(double u, double v) const {
    // Pixel centres lie at half steps. In an image 8 wide, u = 0 gives x = -0.5, so the sample is
    // an even mix of column 7 and, across the seam, column 0.
    const double x = u * mWidth - 0.5;
    const double y = v * mHeight - 0.5;
    const int left = wrapped(static_cast<int>(std::floor(x)), mWidth);
    const int top = wrapped(static_cast<int>(std::floor(y)), mHeight);
    const auto row = [&](int line) { return mix(at(left, line), at((left + 1) % mWidth, line), x - std::floor(x)); };
    return mix(row(top), row((top + 1) % mHeight), y - std::floor(y));
}

bool Image::isOpaque() const {
    for (size_t offset = ALPHA; offset < mBytes.size(); offset += CHANNELS) {
        if (mBytes[offset] != 255) {
            return false;
        }
    }
    return true;
}

Image Image::cropped(int x, int y, int width, int height) const {
    Image part(width, height);
    for (int row = 0; row < height; ++row) {
        std::memcpy(part.pixel(0, row), pixel(x, y + row), static_cast<size_t>(width) * CHANNELS);
    }
    return part;
}

void Image::paste(const Image& other, int x, int y, int border) {
    // Tested before the first write, so a paste that does not fit leaves the page unchanged.
    if (x < border || y < border || x + other.mWidth + border > mWidth || y + other.mHeight + border > mHeight) {
        throw std::out_of_range("a pasted image does not fit");
    }
    // An empty image has no edge pixel to repeat, and clamp below would get an upper bound under
    // its lower one.
    if (other.mBytes.empty()) {
        return;
    }
    for (int row = -border; row < other.mHeight + border; ++row) {
        // Rows above and below the image take its first and last row. Since the side pixels are
        // drawn for those rows as well, the corners of the border are filled with the corner
        // pixels.
        const int from = std::clamp(row, 0, other.mHeight - 1);
        std::memcpy(pixel(x, y + row), other.pixel(0, from), static_cast<size_t>(other.mWidth) * CHANNELS);
        for (int step = 1; step <= border; ++step) {
            std::memcpy(pixel(x - step, y + row), other.pixel(0, from), CHANNELS);
            std::memcpy(pixel(x + other.mWidth - 1 + step, y + row), other.pixel(other.mWidth - 1, from), CHANNELS);
        }
    }
}

// Works through ever coarser copies. Each coarse pixel takes the most opaque of the pixels it
// covers, the recursion fills those that found none, and the clear pixels here then read their
// colour from it. Large empty areas are filled in a few levels this way.
void Image::bleedColors() {
    // Ends the recursion; the halving below rounds 1 up to 1 again and would never get smaller.
    if (mWidth <= 1 && mHeight <= 1) {
        return;
    }
    // Rounding the size up keeps the last row and column of an odd image in the coarse one.
    Image coarse((mWidth + 1) / 2, (mHeight + 1) / 2);
    for (int y = 0; y < mHeight; ++y) {
        for (int x = 0; x < mWidth; ++x) {
            // The coarse image starts with alpha 0, so fully clear pixels are not copied, and the
            // first of equally opaque ones is kept.
            if (pixel(x, y)[ALPHA] > coarse.pixel(x / 2, y / 2)[ALPHA]) {
                std::memcpy(coarse.pixel(x / 2, y / 2), pixel(x, y), CHANNELS);
            }
        }
    }
    coarse.bleedColors();
    for (int y = 0; y < mHeight; ++y) {
        for (int x = 0; x < mWidth; ++x) {
            if (pixel(x, y)[ALPHA] == 0) {
                // Copies ALPHA bytes, the three colours, so the pixel stays fully transparent.
                std::memcpy(pixel(x, y), coarse.pixel(x / 2, y / 2), ALPHA);
            }
        }
    }
}

Image Image::halved(Alpha alpha) const {
    Image half(std::max(mWidth / 2, 1), std::max(mHeight / 2, 1));
    for (int y = 0; y < half.mHeight; ++y) {
        // Matters once a side is down to 1: the same row or column is then read twice, and 4 x 1
        // becomes 2 x 1.
        const int below = std::min(2 * y + 1, mHeight - 1);
        for (int x = 0; x < half.mWidth; ++x) {
            const int right = std::min(2 * x + 1, mWidth - 1);
            average({pixel(2 * x, 2 * y), pixel(right, 2 * y), pixel(2 * x, below), pixel(right, below)}, alpha,
                    half.pixel(x, y));
        }
    }
    return half;
}

Image normalMap(int width, int height, const std::function<double(double, double)>& heightAt) {
    const double step = 1.0 / width;
    const double stepV = 1.0 / height;
    return Image::generate(width, height, [&](double u, double v) {
        // The samples lie on the pixel's edges, so the field is asked from 0 to 1 inclusive. Left
        // minus right makes x positive where the ground falls to the right.
        const double x = (heightAt(u - step / 2, v) - heightAt(u + step / 2, v)) / step;
        // Divided by `step`, not `stepV`: one row is as tall as a column is wide, and heights are
        // measured in widths of the image.
        const double y = (heightAt(u, v - stepV / 2) - heightAt(u, v + stepV / 2)) / step;
        // Normalises the vector (x, y, 1) and halves it, to map -1 to 1 onto 0 to 1. Flat ground
        // has scale 0.5 and gives (0.5, 0.5, 1).
        const double scale = 0.5 / std::sqrt(x * x + y * y + 1);
        return Color{0.5 + x * scale, 0.5 + y * scale, 0.5 + scale};
    });
}

} // namespace quellan::bake
