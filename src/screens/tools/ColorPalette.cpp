/*
 * Turns the pointer's position over the shown palette into a pixel of the loaded picture, scaled
 * by the share of width and height.
 */
#include "screens/tools/ColorPalette.h"

#include "platform/Picture.h"
#include "system/UI/XUIManager.h"
#include "system/load/LoadingManager.h"

namespace quellan {

std::optional<std::uint32_t> ColorPalette::pick(XDisplayObject& palette) {
    const auto picture = LoadingManager::instance().getPicture(FILE_NAME);
    const XUIManager& ui = XUIManager::instance();
    const Point point = palette.canvasToBox({ui.globalX(), ui.globalY()});
    const double across = point.x / palette.bounds().width;
    const double down = point.y / palette.bounds().height;
    // Written as a negated range check so that the NaN of an element without size also fails.
    if (!picture || !(across > 0 && across < 1 && down > 0 && down < 1)) {
        return std::nullopt;
    }
    const std::uint32_t pixel = picture->argbAt(toInt(picture->width * across), toInt(picture->height * down));
    // Only fully opaque pixels count: 0xFF336699 gives 0x336699, a half-transparent edge gives
    // nothing.
    if (pixel >> 24 != 0xFF) {
        return std::nullopt;
    }
    return pixel & 0xFFFFFF;
}

} // namespace quellan
