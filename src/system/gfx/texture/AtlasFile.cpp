#include "system/gfx/texture/AtlasFile.h"

#include <fmt/core.h>

#include <algorithm>
#include <charconv>
#include <cstddef>
#include <span>

#include "support/Bytes.h"

namespace quellan {
namespace {

constexpr std::size_t PAGE_NAME_LINE = 1;
constexpr std::size_t PAGE_SIZE_LINE = 2;
constexpr std::size_t HEADER_LINES = 6;
constexpr std::size_t REGION_LINES = 7;
/// Far beyond any texture, and small enough that sums of such numbers cannot overflow.
constexpr int MAX_PIXELS = 1 << 20;

struct Pair {
    int first;
    int second;
};

std::vector<std::string_view> cutIntoLines(std::string_view text) {
    std::vector<std::string_view> lines;
    for (auto end = text.find_first_of("\r\n"); end != text.npos; end = text.find_first_of("\r\n")) {
        lines.push_back(text.substr(0, end));
        text.remove_prefix(end + (text.substr(end).starts_with("\r\n") ? 2 : 1));
    }
    lines.push_back(text);
    return lines;
}

/// Moves past the next colon or comma and reads the number there; 0 where there is none.
int takeNumber(std::string_view& line) {
    const auto separator = line.find_first_of(":,");
    line.remove_prefix(separator == line.npos ? line.size() : separator + 1);
    line.remove_prefix(std::min(line.find_first_not_of(" \t"), line.size()));
    long long number = 0;
    std::from_chars(line.data(), line.data() + line.size(), number);
    if (number < -MAX_PIXELS || number > MAX_PIXELS) {
        throw FormatError("A number in the atlas is out of range");
    }
    return static_cast<int>(number);
}

Pair readPair(std::string_view line) {
    const int first = takeNumber(line);
    return {first, takeNumber(line)};
}

AtlasRegion readRegion(std::span<const std::string_view> lines) {
    const auto [x, y] = readPair(lines[2]);
    const auto [width, height] = readPair(lines[3]);
    const auto [originalWidth, originalHeight] = readPair(lines[4]);
    const auto [left, bottom] = readPair(lines[5]);
    return {std::string(lines[0]),           x, y, width, height, originalWidth, originalHeight, left,
            originalHeight - height - bottom};
}

bool liesOnPage(const AtlasRegion& region, const AtlasFile& atlas) {
    return std::min({region.x, region.y, region.width, region.height}) >= 0 &&
           region.x + region.width <= atlas.pageWidth && region.y + region.height <= atlas.pageHeight;
}

} // namespace

AtlasFile readAtlasFile(std::string_view text) {
    const std::vector<std::string_view> lines = cutIntoLines(text);
    if (lines.size() <= PAGE_SIZE_LINE) {
        throw FormatError("The atlas has no header");
    }
    const auto [pageWidth, pageHeight] = readPair(lines[PAGE_SIZE_LINE]);
    if (pageWidth <= 0 || pageHeight <= 0) {
        throw FormatError("The atlas has no page size");
    }
    AtlasFile atlas{std::string(lines[PAGE_NAME_LINE]), pageWidth, pageHeight, {}};
    for (std::size_t first = HEADER_LINES; first + REGION_LINES <= lines.size(); first += REGION_LINES) {
        const AtlasRegion& region = atlas.regions.emplace_back(readRegion(std::span(lines).subspan(first)));
        if (!liesOnPage(region, atlas)) {
            throw FormatError(fmt::format("The region \"{}\" does not lie on the page", region.name));
        }
    }
    return atlas;
}

std::string writeAtlasFile(const AtlasFile& atlas) {
    std::string text = fmt::format("\n{}\nsize: {},{}\nformat: RGBA8888\nfilter: Linear,Linear\nrepeat: none\n",
                                   atlas.pageName, atlas.pageWidth, atlas.pageHeight);
    for (const AtlasRegion& region : atlas.regions) {
        const int marginBottom = region.originalHeight - region.height - region.marginTop;
        text += fmt::format(
            "{}\n  rotate: false\n  xy: {}, {}\n  size: {}, {}\n  orig: {}, {}\n  offset: {}, {}\n  index: -1\n",
            region.name, region.x, region.y, region.width, region.height, region.originalWidth, region.originalHeight,
            region.marginLeft, marginBottom);
    }
    return text;
}

} // namespace quellan
