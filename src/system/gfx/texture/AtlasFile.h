#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace quellan {

/// One named picture on an atlas page, in pixels.
struct AtlasRegion {
    std::string name;
    /// What is left of the picture after trimming, on the page.
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;
    /// The picture's size before trimming.
    int originalWidth = 0;
    int originalHeight = 0;
    /// What trimming took from the left and the top.
    int marginLeft = 0;
    int marginTop = 0;

    bool operator==(const AtlasRegion&) const = default;
};

/// The contents of an ".atlas" file (docs/file-formats.md).
struct AtlasFile {
    /// The page's picture, from the atlas's folder. It ends in ".png", though the ".atf" of that name is what is
    /// loaded.
    std::string pageName;
    int pageWidth = 0;
    int pageHeight = 0;
    std::vector<AtlasRegion> regions;

    bool operator==(const AtlasFile&) const = default;
};

/// Throws FormatError when the header is missing or a region does not lie on the page.
AtlasFile readAtlasFile(std::string_view text);

std::string writeAtlasFile(const AtlasFile& atlas);

} // namespace quellan
