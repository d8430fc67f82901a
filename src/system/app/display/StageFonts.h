#pragma once

#include "platform/paint/Font.h"
#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>

namespace quellan {

/// The TrueType fonts of the 2D layer, by family name.
class StageFonts final : public BaseObject, public Singleton<StageFonts> {
public:
    static constexpr std::string_view BUILT_IN_FAMILY = "Font A";

    /// The file's bytes must last as long as the process. A family is registered once.
    void registerFont(std::string_view family, std::string_view file);
    void registerBuiltInFont();
    /// An unknown family gives the built-in font.
    platform::Font& font(std::string_view family = BUILT_IN_FAMILY);

private:
    std::map<std::string, platform::Font, std::less<>> mFonts;
};

} // namespace quellan
