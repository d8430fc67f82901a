#pragma once

#include <cstdint>
#include <vector>

namespace quellan::platform {

/// What the window shows above the GPU's picture (the splash, the message box, the text being
/// typed), painted in software and cut down to the area in use.
struct Overlay {
    int x = 0; ///< of the top-left corner, in window pixels
    int y = 0;
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> pixels; ///< RGBA, straight alpha, top row first
    std::uint64_t revision = 0;       ///< changes whenever the pixels do
};

/// Paints the overlay on demand, so that a frame nobody looks at costs nothing.
class OverlaySource {
public:
    /// Null while there is nothing to show.
    virtual const Overlay* overlay() = 0;

protected:
    ~OverlaySource() = default;
};

} // namespace quellan::platform
