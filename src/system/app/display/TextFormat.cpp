/*
 * Lays out text with the one embedded font, which is held by a singleton and shared by all
 * formats. Color and shadow are not passed on, because they matter only when the finished layout
 * is drawn.
 */
#include "system/app/display/TextFormat.h"

#include <string>
#include <utility>

#include "platform/paint/Font.h"
#include "support/Embedded.h"
#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

namespace quellan {
namespace {

/// The 2D layer has only this one.
platform::Font& builtInFont() {
    struct BuiltInFont : BaseObject, Singleton<BuiltInFont> {
        platform::Font font{embeddedFile("Play-Regular.ttf").value_or("")};
    };
    return BuiltInFont::instance().font;
}

} // namespace

platform::TextLayout TextFormat::layOut(std::u32string text, double boxWidth, bool wrap) const {
    return {std::move(text), builtInFont(), {size, boxWidth, wrap, align}};
}

} // namespace quellan
