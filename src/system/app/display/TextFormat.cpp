#include "system/app/display/TextFormat.h"

#include <string>
#include <utility>

#include "system/app/display/StageFonts.h"

namespace quellan {

platform::TextLayout TextFormat::layOut(std::u32string text, double boxWidth, bool wrap) const {
    return {std::move(text), StageFonts::instance().font(fontFamily), {size, boxWidth, wrap, align}};
}

} // namespace quellan
