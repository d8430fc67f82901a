#pragma once

#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

#include <optional>
#include <string>
#include <string_view>

namespace quellan {

namespace platform {
struct DeviceFacts;
}

/// What the client runs on, worked out once from the facts of the stage's window.
class Device final : public BaseObject, public Singleton<Device> {
public:
    static constexpr int OS_UNKNOWN = -1;
    static constexpr int OS_ANDROID = 0;
    /// Stands for every system but Android, desktops included.
    static constexpr int OS_IOS = 1;

    static void init();

    static int os() { return instance().mOs; }
    /// A name from `DeviceListApple` or `DeviceListAndroid`, or an unlisted Android model's own.
    static const std::string& getDevice() { return instance().mName; }
    static const std::string& language() { return instance().mLanguage; }
    /// Empty when the build properties lack the line.
    static const std::string& getAndroidVersion() { return instance().mAndroidVersion; }
    static const std::string& getAndroidSdkVersion() { return instance().mAndroidSdkVersion; }

    /// The screen's diagonal is known, and below 7 inches.
    static bool isSmartPhone();
    static bool isFireTV();
    static bool isFireTVStick();
    static bool isAmazonFireTVModel() { return isFireTV() || isFireTVStick(); }
    /// One of the old devices that get the small textures.
    static bool isLowProfile();

    /// The rest of the line behind the first occurrence of a key such as "ro.product.model=".
    static std::optional<std::string> read(std::string_view properties, std::string_view key);
    static std::optional<std::string> readModel(std::string_view properties);
    static std::optional<std::string> readAndroidVersion(std::string_view properties);

private:
    void detect(const platform::DeviceFacts& facts);
    void detectAndroid(const platform::DeviceFacts& facts);
    void detectApple(const platform::DeviceFacts& facts);
    void followLandscapeOrientation();

    int mOs = OS_UNKNOWN;
    std::string mName = "unknown";
    std::string mLanguage = "unknown";
    std::string mAndroidVersion = "unknown";
    std::string mAndroidSdkVersion = "unknown";
    double mDisplayInches = 0;
};

} // namespace quellan
