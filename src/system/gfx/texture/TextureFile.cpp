/*
 * Reads and writes a texture file, which is a 16 byte header followed by the mip chains of its
 * faces, one after another. Reader and writer share the shape check and the size computation, so
 * both refuse the same sizes and level counts. Reading does not copy the pixel data: the result is
 * a view, and one mip level of one face is cut out of it by adding up the sizes of what lies
 * before.
 */
#include "system/gfx/texture/TextureFile.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstddef>

#include "support/Bytes.h"

namespace quellan {
namespace {

using platform::TextureFormat;

constexpr std::array<std::uint8_t, 3> MAGIC{'A', 'T', 'F'};
constexpr std::size_t FORMAT_OFFSET = 12;
// The sides are stored as their base 2 logarithms: 8 stands for 256.
constexpr std::size_t WIDTH_OFFSET = 13;
constexpr std::size_t HEIGHT_OFFSET = 14;
constexpr std::size_t LEVELS_OFFSET = 15;
constexpr std::size_t HEADER_BYTES = 16;
constexpr std::uint8_t CUBE_FLAG = 0x80;
constexpr int MAX_SIDE_LOG2 = 14;

/// Each format has two codes in a row; the writer uses the second.
constexpr std::array FORMATS{TextureFormat::BGRA, TextureFormat::DXT1, TextureFormat::DXT5};

/// Bytes of the first `levels` levels of one face.
std::size_t chainBytes(const TextureFile& file, int levels) {
    const platform::TextureLayout layout{.format = file.format, .width = file.width, .height = file.height};
    std::size_t bytes = 0;
    for (int level = 0; level < levels; ++level) {
        bytes += platform::levelBytes(layout, level);
    }
    return bytes;
}

std::size_t dataBytes(const TextureFile& file) {
    return chainBytes(file, file.levels) * (file.cube ? platform::CUBE_FACES : 1);
}

int log2Of(int side) {
    // Exact only for a power of two, where the number of trailing zeros is the exponent: 256 gives
    // 8.
    return std::countr_zero(static_cast<unsigned>(side));
}

bool isSide(int side) {
    // Zero has no bit set and so fails here, which is how a side that sideFromLog2 turned down
    // gets refused.
    return std::has_single_bit(static_cast<unsigned>(side)) && log2Of(side) <= MAX_SIDE_LOG2;
}

void checkShape(const TextureFile& file) {
    if (!isSide(file.width) || !isSide(file.height) || (file.cube && file.width != file.height)) {
        throw FormatError("Invalid ATF size");
    }
    // A 256 by 64 texture may have up to 8 + 1 = 9 levels, the last being 1 by 1.
    if (file.levels < 1 || file.levels > log2Of(std::max(file.width, file.height)) + 1) {
        throw FormatError("Invalid ATF level count");
    }
}

int sideFromLog2(std::uint8_t log2) {
    return log2 <= MAX_SIDE_LOG2 ? 1 << log2 : 0;
}

} // namespace

std::span<const std::uint8_t> TextureFile::level(int face, int level) const {
    const std::size_t start = chainBytes(*this, level);
    const std::size_t faceStart = chainBytes(*this, levels) * static_cast<std::size_t>(face);
    return data.subspan(faceStart + start, chainBytes(*this, level + 1) - start);
}

bool isAtfData(std::span<const std::uint8_t> bytes) {
    return bytes.size() >= MAGIC.size() && std::equal(MAGIC.begin(), MAGIC.end(), bytes.begin());
}

TextureFile readTextureFile(std::span<const std::uint8_t> bytes, bool asCube) {
    if (bytes.size() < HEADER_BYTES) {
        throw FormatError("Truncated ATF header");
    }
    // Without the cube flag, half the code is the index into FORMATS: 4 and 5 both give 2, DXT5.
    const std::size_t format = (bytes[FORMAT_OFFSET] & ~CUBE_FLAG) / 2;
    if (format >= FORMATS.size()) {
        throw FormatError("Invalid ATF format");
    }
    const TextureFile file{.format = FORMATS[format],
                           .cube = asCube,
                           .width = sideFromLog2(bytes[WIDTH_OFFSET]),
                           .height = sideFromLog2(bytes[HEIGHT_OFFSET]),
                           .levels = bytes[LEVELS_OFFSET],
                           .data = bytes.subspan(HEADER_BYTES)};
    // Has to come before dataBytes, which computes with these sides and levels.
    checkShape(file);
    // Surplus bytes are accepted and stay in `data`.
    if (file.data.size() < dataBytes(file)) {
        throw FormatError("Truncated ATF data");
    }
    return file;
}

std::vector<std::uint8_t> opacityOfWhite(const TextureFile& file) {
    constexpr std::size_t PIXEL_BYTES = 4;
    if (file.format != TextureFormat::BGRA) {
        return {};
    }
    // Leaves out any surplus bytes after the last level.
    const std::span<const std::uint8_t> pixels = file.data.first(dataBytes(file));
    std::vector<std::uint8_t> opacity;
    opacity.reserve(pixels.size() / PIXEL_BYTES);
    for (std::size_t i = 0; i < pixels.size(); i += PIXEL_BYTES) {
        // The AND is 0xFF only if all three colour bytes are, so the first pixel that is not white
        // ends the search with nothing.
        if ((pixels[i] & pixels[i + 1] & pixels[i + 2]) != 0xFF) {
            return {};
        }
        opacity.push_back(pixels[i + 3]);
    }
    return opacity;
}

std::vector<std::uint8_t> writeTextureFile(const TextureFile& file) {
    checkShape(file);
    // Unlike the reader, this wants the exact size.
    if (file.data.size() != dataBytes(file)) {
        throw FormatError("The texture's data does not match its size");
    }
    // The second of the format's two codes: DXT1 at index 1 gives 3, which becomes 0x83 for a
    // cube.
    const auto code = (std::find(FORMATS.begin(), FORMATS.end(), file.format) - FORMATS.begin()) * 2 + 1;

    // The header bytes that are not written below stay zero.
    std::vector<std::uint8_t> bytes(HEADER_BYTES + file.data.size());
    std::copy(MAGIC.begin(), MAGIC.end(), bytes.begin());
    bytes[FORMAT_OFFSET] = static_cast<std::uint8_t>(code | (file.cube ? CUBE_FLAG : 0));
    bytes[WIDTH_OFFSET] = static_cast<std::uint8_t>(log2Of(file.width));
    bytes[HEIGHT_OFFSET] = static_cast<std::uint8_t>(log2Of(file.height));
    bytes[LEVELS_OFFSET] = static_cast<std::uint8_t>(file.levels);
    std::copy(file.data.begin(), file.data.end(), bytes.begin() + HEADER_BYTES);
    return bytes;
}

} // namespace quellan
