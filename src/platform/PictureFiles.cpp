// The picture file formats, through SDL2_image.
#include "platform/Picture.h"

#include <SDL_image.h>

#include <algorithm>
#include <climits>
#include <cstring>
#include <memory>

#include "platform/Files.h"

namespace quellan::platform {
namespace {

// In pixels, for the longer side. A square picture of this size already takes 1 GiB.
constexpr int MAX_SIDE = 16384;

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
using Stream = std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)>;

/// Only the two formats that the game uses get to see a file, not every decoder that the library has.
Surface decodeSurface(std::span<const std::uint8_t> file) {
    // The stream reads the caller's bytes in place. The cast relies on `decodePicture` having
    // checked the size.
    const Stream stream(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), SDL_RWclose);
    SDL_Surface* surface = nullptr;
    // The format checks put the stream back where it was, so the next check or the loader starts
    // at the first byte.
    if (stream && IMG_isPNG(stream.get())) {
        surface = IMG_LoadPNG_RW(stream.get());
    } else if (stream && IMG_isJPG(stream.get())) {
        surface = IMG_LoadJPG_RW(stream.get());
    }
    return {surface, SDL_FreeSurface};
}

/// A stream that can only append to the bytes.
SDL_RWops appendingStream(std::vector<std::uint8_t>& bytes) {
    SDL_RWops stream{};
    // The stream keeps only a pointer, so the vector must outlive it and stay in place.
    stream.hidden.unknown.data1 = &bytes;
    stream.write = [](SDL_RWops* self, const void* data, std::size_t size, std::size_t count) {
        auto& target = *static_cast<std::vector<std::uint8_t>*>(self->hidden.unknown.data1);
        const auto* first = static_cast<const std::uint8_t*>(data);
        target.insert(target.end(), first, first + size * count);
        // SDL expects the number of items written, not bytes; anything less than `count` would
        // mean failure.
        return count;
    };
    return stream;
}

} // namespace

std::optional<Picture> decodePicture(std::span<const std::uint8_t> file) {
    if (file.empty() || file.size() > INT_MAX) {
        return std::nullopt;
    }
    const Surface decoded = decodeSurface(file);
    if (!decoded || std::max(decoded->w, decoded->h) > MAX_SIDE) {
        return std::nullopt;
    }
    // Brings palettes, grey and other layouts to the byte order red, green, blue, alpha that
    // `Picture` holds, on any machine.
    const Surface rgba(SDL_ConvertSurfaceFormat(decoded.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    if (!rgba) {
        return std::nullopt;
    }
    Picture picture = Picture::filled(rgba->w, rgba->h);
    const std::size_t rowBytes = picture.offsetOf(0, 1);
    for (int y = 0; y < picture.height; ++y) {
        // Surface rows may be padded up to the pitch while the picture's are not, so each row is
        // copied by itself.
        const auto* row = static_cast<const std::uint8_t*>(rgba->pixels) + static_cast<std::size_t>(y) * rgba->pitch;
        std::memcpy(&picture.pixels[picture.offsetOf(0, y)], row, rowBytes);
    }
    return picture;
}

std::vector<std::uint8_t> encodePng(const Picture& picture) {
    if (picture.empty()) {
        return {};
    }
    auto* pixels = const_cast<std::uint8_t*>(picture.pixels.data()); // only read
    // The surface borrows the pixels and does not free them, so the picture must outlive it.
    const Surface surface(
        SDL_CreateRGBSurfaceWithFormatFrom(pixels, picture.width, picture.height, Picture::BYTES_PER_PIXEL * CHAR_BIT,
                                           picture.width * Picture::BYTES_PER_PIXEL, SDL_PIXELFORMAT_RGBA32),
        SDL_FreeSurface);
    std::vector<std::uint8_t> file;
    SDL_RWops stream = appendingStream(file);
    // The 0 tells SDL not to close the stream, which lives on the stack and has no close function.
    if (!surface || IMG_SavePNG_RW(surface.get(), &stream, 0) != 0) {
        return {};
    }
    return file;
}

bool writePng(const Picture& picture, const std::string& path) {
    const std::vector<std::uint8_t> file = encodePng(picture);
    // When encoding fails nothing is written, and a file already at the path stays.
    return !file.empty() && writeFile(path, file);
}

} // namespace quellan::platform
