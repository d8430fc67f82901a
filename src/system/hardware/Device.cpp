/*
 * Works out the system, device name, language and screen size from the window's facts and keeps
 * them in the singleton for the static getters. `init` must run after the stage has its window;
 * until then the fields hold their "unknown" defaults. Detection splits into an Android path,
 * which parses the build properties, and an Apple path, which reads the last word of the system
 * string. On four Kindle Fire names it also starts a repeating orientation check.
 */
#include "system/hardware/Device.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <span>
#include <string_view>
#include <utility>

#include "support/Text.h"
#include "system/app/Stage.h"
#include "system/hardware/DeviceListAndroid.h"
#include "system/hardware/DeviceListApple.h"

namespace quellan {
namespace {

constexpr double SMALLEST_TABLET_INCHES = 7;
constexpr double ORIENTATION_CHECK_MS = 500;

using ModelMap = std::span<const std::pair<std::string_view, std::string_view>>;

// An exact, case-sensitive search from the top. The result may be a view of `unlisted`, so the
// caller must copy it while that string lives.
std::string_view nameOf(std::string_view model, ModelMap names, std::string_view unlisted) {
    const auto row = std::ranges::find(names, model, &ModelMap::value_type::first);
    return row != names.end() ? row->second : unlisted;
}

bool isKindleFire(std::string_view name) {
    using namespace DeviceListAndroid;
    return name == AMAZON_KINDLE_FIRE_HD7 || name == AMAZON_KINDLE_FIRE_HD8_9 || name == AMAZON_KINDLE_FIRE_HDX7 ||
           name == AMAZON_KINDLE_FIRE_HDX8_9;
}

} // namespace

void Device::init() {
    instance().detect(Stage::instance().window().device());
}

void Device::detect(const platform::DeviceFacts& facts) {
    mLanguage = facts.language();
    // Pixels along the diagonal divided by pixels per inch: 1920 x 1080 at 320 dpi gives 2203 /
    // 320, about 6.9 inches, just under the tablet limit.
    mDisplayInches = std::hypot(facts.screenWidth, facts.screenHeight) / facts.screenDpi;
    if (contains(toLowerCase(facts.manufacturer), "android")) {
        detectAndroid(facts);
    } else {
        detectApple(facts);
    }
    // Needs `mName`, so it must follow the detection above.
    if (isKindleFire(mName)) {
        addDelay(ORIENTATION_CHECK_MS, &Device::followLandscapeOrientation);
    }
}

void Device::detectAndroid(const platform::DeviceFacts& facts) {
    mOs = OS_ANDROID;
    mName = DeviceListAndroid::UNKNOWN;
    // Without build properties the versions stay "unknown"; with them, a missing line makes the
    // version empty instead.
    if (!facts.buildProperties) {
        return;
    }
    if (const auto model = readModel(*facts.buildProperties)) {
        mName = nameOf(*model, DeviceListAndroid::MODEL_MAP, *model);
    }
    mAndroidVersion = readAndroidVersion(*facts.buildProperties).value_or("");
    mAndroidSdkVersion = read(*facts.buildProperties, "ro.build.version.sdk=").value_or("");
}

void Device::detectApple(const platform::DeviceFacts& facts) {
    mOs = OS_IOS;
    // "iPhone OS 8.1 iPhone7,2" gives "iphone7,2". Without a space, `rfind` returns `npos`, which
    // plus 1 wraps to 0, so the whole string is taken.
    const std::string lastWord = toLowerCase(facts.os.substr(facts.os.rfind(' ') + 1));
    mName = nameOf(lastWord, DeviceListApple::MODEL_MAP, DeviceListApple::UNKNOWN);
}

/// These tablets do not turn the picture between the two landscape orientations by themselves.
void Device::followLandscapeOrientation() {
    platform::Window& window = Stage::instance().window();
    const platform::Orientation held = window.device().orientation;
    // Other orientations leave the window as it is.
    if (held == platform::Orientation::RotatedLeft || held == platform::Orientation::RotatedRight) {
        window.setOrientation(held);
    }
    // Each check books the next, so the polling goes on.
    addDelay(ORIENTATION_CHECK_MS, &Device::followLandscapeOrientation);
}

bool Device::isSmartPhone() {
    const double inches = instance().mDisplayInches;
    // A diagonal of 0 means it is not known yet.
    return inches > 0 && inches < SMALLEST_TABLET_INCHES;
}

bool Device::isFireTV() {
    return getDevice() == DeviceListAndroid::AMAZON_FIRE_TV;
}

bool Device::isFireTVStick() {
    return getDevice() == DeviceListAndroid::AMAZON_FIRE_TV_STICK;
}

bool Device::isLowProfile() {
    return getDevice() == DeviceListApple::APPLE_IPAD_OLD || getDevice() == DeviceListApple::APPLE_IPHONE_OLD;
}

std::optional<std::string> Device::read(std::string_view properties, std::string_view key) {
    const std::size_t found = properties.find(key);
    if (found == std::string_view::npos) {
        return std::nullopt;
    }
    const std::string_view rest = properties.substr(found + key.size());
    // Stops at either line-end character, so "\r\n" leaves no stray "\r". On a last line without
    // an end, `find_first_of` gives `npos` and the rest is taken whole.
    return std::string(rest.substr(0, rest.find_first_of("\r\n")));
}

std::optional<std::string> Device::readModel(std::string_view properties) {
    return read(properties, "ro.product.model=");
}

std::optional<std::string> Device::readAndroidVersion(std::string_view properties) {
    return read(properties, "ro.build.version.release=");
}

} // namespace quellan
