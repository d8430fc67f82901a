#pragma once

#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <string_view>
#include <vector>

/// The vocabulary of the GPU context: render states, formats and profiles.
namespace quellan::platform {

inline constexpr int SAMPLER_SLOTS = 4;
inline constexpr int VERTEX_STREAMS = 8;
/// Four-float constant registers of each shader stage.
inline constexpr int CONSTANT_REGISTERS = 128;
inline constexpr int CUBE_FACES = 6;

enum class ShaderKind { VERTEX, FRAGMENT };

enum class Compare { ALWAYS, NEVER, LESS, LESS_EQUAL, EQUAL, NOT_EQUAL, GREATER_EQUAL, GREATER };

/// The faces that are not drawn. A front face runs clockwise on screen.
enum class Cull { NONE, BACK, FRONT };

enum class Blend {
    ZERO,
    ONE,
    SOURCE_COLOR,
    ONE_MINUS_SOURCE_COLOR,
    SOURCE_ALPHA,
    ONE_MINUS_SOURCE_ALPHA,
    DESTINATION_COLOR,
    ONE_MINUS_DESTINATION_COLOR,
    DESTINATION_ALPHA,
    ONE_MINUS_DESTINATION_ALPHA,
};

enum class BufferUsage { STATIC, DYNAMIC };

/// WHITE holds only the opacity of white pixels, a byte for each.
enum class TextureFormat { BGRA, DXT1, DXT5, WHITE };

enum class TextureKind { FLAT, CUBE, RENDER_TARGET };

enum class GpuProfile { CONSTRAINED, STANDARD, BASELINE };

/// Why a context cannot be drawn with.
enum class GpuRefusal { NONE, USER_DISABLED, OLD_DRIVER, UNAVAILABLE };

struct TextureLayout {
    TextureKind kind = TextureKind::FLAT;
    TextureFormat format = TextureFormat::BGRA;
    int width = 1;
    int height = 1;
    int levels = 1;

    bool operator==(const TextureLayout&) const = default;
};

/// Work handed to the GPU since the context was made.
struct GpuCounters {
    std::int64_t clears = 0;
    std::int64_t draws = 0;
    std::int64_t triangles = 0;
    std::int64_t bufferUploads = 0;
    std::int64_t textureUploads = 0;
    std::int64_t programs = 0;
    std::int64_t presents = 0;
};

/// Pixels read back from the GPU: RGBA, top row first.
struct GpuPixels {
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> rgba;
};

/// A texture that the GPU refuses, or a shader that does not compile.
struct GpuError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

constexpr std::string_view profileName(GpuProfile profile) {
    switch (profile) {
        case GpuProfile::CONSTRAINED:
            return "baselineConstrained";
        case GpuProfile::BASELINE:
            return "baseline";
        default:
            return "standard";
    }
}

/// Width or height of a mip level.
constexpr int levelSide(int side, int level) {
    return (side >> level) > 0 ? side >> level : 1;
}

/// Bytes of one picture of this size. The compressed formats store whole blocks of 4 x 4 pixels.
constexpr std::size_t pictureBytes(TextureFormat format, int width, int height) {
    const auto columns = static_cast<std::size_t>(width);
    const auto rows = static_cast<std::size_t>(height);
    if (format == TextureFormat::BGRA) {
        return columns * rows * 4;
    }
    if (format == TextureFormat::WHITE) {
        return columns * rows;
    }
    return ((columns + 3) / 4) * ((rows + 3) / 4) * (format == TextureFormat::DXT1 ? 8 : 16);
}

constexpr std::size_t levelBytes(const TextureLayout& layout, int level) {
    return pictureBytes(layout.format, levelSide(layout.width, level), levelSide(layout.height, level));
}

} // namespace quellan::platform
