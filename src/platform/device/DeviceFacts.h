#pragma once

#include <optional>
#include <string>
#include <vector>

namespace quellan::platform {

enum class Orientation { Upright, RotatedLeft, RotatedRight, UpsideDown };

/// What the machine says about itself. The defaults describe a plain desktop; a test changes them
/// to stand on a phone, a touch screen or an old tablet.
struct DeviceFacts {
    std::string manufacturer = "Linux";
    std::string os = "Linux";
    /// A system word, a blank and four comma-separated numbers.
    std::string runtimeVersion = "LNX 2,0,0,0";
    /// The user's languages, the most wanted first, such as "de-DE". Never empty.
    std::vector<std::string> languages{"en-US"};
    double screenDpi = 96;
    int screenWidth = 1920;
    int screenHeight = 1080;
    int maxTouchPoints = 0;
    /// The contents of an Android system's build properties file.
    std::optional<std::string> buildProperties{};
    /// How the device is being held.
    Orientation orientation = Orientation::Upright;
    bool supportsImmersiveMode = false;

    /// The code of the first language without its region, such as "de".
    std::string language() const { return languages.front().substr(0, languages.front().find('-')); }
};

} // namespace quellan::platform
