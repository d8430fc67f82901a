/*
 * Turns images into the bytes of texture, PNG and JPEG files. Both texture functions go through
 * encodeFaces, which sets one level count from the first face and appends each face with its whole
 * mip chain, largest level first, to a single buffer. All faces must therefore have the same size.
 * Block compression spreads the rows of one level over threads; the levels and faces themselves
 * follow one another in order.
 */
#include "bake/toolbox/Encoding.h"

#include <gdk-pixbuf/gdk-pixbuf.h>
#include <squish.h>

#include <algorithm>
#include <bit>
#include <cstring>
#include <memory>
#include <span>
#include <stdexcept>
#include <utility>

#include "bake/frame/Parallel.h"
#include "platform/Picture.h"
#include "system/gfx/texture/TextureFile.h"

namespace quellan::bake {

namespace {

constexpr int BLOCK_SIDE = 4;
constexpr const char* JPEG_QUALITY = "93";

void appendBgra(const Image& image, Bytes& data) {
    // The buffer may already hold larger levels or other faces; starting here keeps their channels
    // from being swapped back.
    const size_t start = data.size();
    data.insert(data.end(), image.bytes().begin(), image.bytes().end());
    for (size_t offset = start; offset < data.size(); offset += Image::CHANNELS) {
        std::swap(data[offset], data[offset + 2]);
    }
}

void appendBlocks(const Image& image, TextureFormat format, Bytes& data) {
    const bool withAlpha = format == TextureFormat::DXT5;
    // The range fit is some thirty times faster than the default, and differs little on smooth art.
    const int flags = (withAlpha ? squish::kDxt5 : squish::kDxt1) | squish::kColourRangeFit;
    const size_t blockBytes = withAlpha ? 16 : 8;
    // Rounded up, so 10 pixels take 3 columns of blocks and a level of 1 x 1 still takes a whole
    // block.
    const int columns = (image.width() + BLOCK_SIDE - 1) / BLOCK_SIDE;
    const int rows = (image.height() + BLOCK_SIDE - 1) / BLOCK_SIDE;
    const size_t start = data.size();
    // The space is made before the threads start. Each row then writes only its own range, and the
    // buffer does not move under them.
    data.resize(start + blockBytes * columns * rows);

    parallelFor(rows, [&](int row) {
        std::array<uint8_t, BLOCK_SIDE * BLOCK_SIDE * Image::CHANNELS> block{};
        for (int column = 0; column < columns; ++column) {
            for (int i = 0; i < BLOCK_SIDE * BLOCK_SIDE; ++i) {
                // Blocks that reach past the image repeat its last column and row: in a level 2
                // pixels wide, columns 2 and 3 of the block are copies of column 1.
                const int x = std::min(column * BLOCK_SIDE + i % BLOCK_SIDE, image.width() - 1);
                const int y = std::min(row * BLOCK_SIDE + i / BLOCK_SIDE, image.height() - 1);
                std::memcpy(&block[i * Image::CHANNELS], image.pixel(x, y), Image::CHANNELS);
                // DXT1 would turn a faint pixel into a black hole.
                if (!withAlpha) {
                    block[i * Image::CHANNELS + 3] = 255;
                }
            }
            squish::Compress(block.data(), &data[start + blockBytes * (row * columns + column)], flags);
        }
    });
}

void appendLevels(const Image& image, int levels, const TextureOptions& options, Bytes& data) {
    if (options.format == TextureFormat::BGRA) {
        appendBgra(image, data);
    } else {
        appendBlocks(image, options.format, data);
    }
    // Each level is made from the one before it, not from the full image. `options.alpha` has to
    // go along, as it decides whether colours are weighted by opacity.
    if (levels > 1) {
        appendLevels(image.halved(options.alpha), levels - 1, options, data);
    }
}

Bytes encodeFaces(std::span<const Image> faces, const TextureOptions& options) {
    const int width = faces.front().width();
    const int height = faces.front().height();
    // One level for each halving down to 1 x 1: 256 x 64 has bit_width(256) = 9. The short side
    // reaches 1 first and stays there while the long one goes on shrinking.
    const int allLevels = static_cast<int>(std::bit_width(static_cast<unsigned>(std::max(width, height))));
    const int levels = std::min(allLevels, options.maxLevels);
    Bytes data;
    for (const Image& face : faces) {
        appendLevels(face, levels, options, data);
    }
    // More than one face is what marks the file as a cube map.
    return writeTextureFile({options.format, faces.size() > 1, width, height, levels, data});
}

} // namespace

Bytes encodeTexture(const Image& image, const TextureOptions& options) {
    return encodeFaces({&image, 1}, options);
}

Bytes encodeCubeTexture(const std::array<Image, 6>& faces, const TextureOptions& options) {
    return encodeFaces(faces, options);
}

Bytes encodePng(const Image& image) {
    return platform::encodePng({image.width(), image.height(), image.bytes()});
}

Bytes encodeJpeg(const Image& image) {
    // The pixbuf borrows the image's bytes and has no function to free them, so releasing it
    // leaves the image intact. The unique_ptr releases it on the throwing path as well.
    const std::unique_ptr<GdkPixbuf, void (*)(gpointer)> picture(
        gdk_pixbuf_new_from_data(image.bytes().data(), GDK_COLORSPACE_RGB, true, 8, image.width(), image.height(),
                                 image.width() * Image::CHANNELS, nullptr, nullptr),
        g_object_unref);
    gchar* buffer = nullptr;
    gsize size = 0;
    if (!gdk_pixbuf_save_to_buffer(picture.get(), &buffer, &size, "jpeg", nullptr, "quality", JPEG_QUALITY, nullptr)) {
        throw std::runtime_error("cannot encode a JPEG picture");
    }
    // The buffer belongs to GLib and must go back through g_free, hence the copy.
    Bytes bytes(buffer, buffer + size);
    g_free(buffer);
    return bytes;
}

} // namespace quellan::bake
