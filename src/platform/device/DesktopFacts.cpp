/*
 * Collects facts about the running machine from SDL, uname and the file system. readDesktopFacts
 * starts from the defaults of DeviceFacts and replaces them with what the system answers, so a
 * failed query for the system name, languages, screen size or density leaves a usable value.
 * memoryInUse stands apart and reads the kernel's figures at each call.
 */
#include "platform/device/DesktopFacts.h"

#include "platform/Files.h"

#include <SDL.h>
#include <fmt/core.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <fstream>
#include <string>
#include <utility>
#include <vector>

namespace quellan::platform {
namespace {

constexpr const char* BUILD_PROPERTIES_FILE = "/system/build.prop";
/// SDL does not say how many fingers a screen can tell apart.
constexpr int ASSUMED_TOUCH_POINTS = 10;

std::vector<std::string> preferredLanguages() {
    std::vector<std::string> languages;
    SDL_Locale* locales = SDL_GetPreferredLocales();
    // The list ends with an entry whose language is null, and the list itself is null when SDL
    // knows of none. The country may be missing, which gives "de" instead of "de-DE".
    for (const SDL_Locale* locale = locales; locale && locale->language; ++locale) {
        languages.push_back(locale->country ? fmt::format("{}-{}", locale->language, locale->country)
                                            : locale->language);
    }
    SDL_free(locales);
    return languages;
}

bool hasTouchScreen() {
    for (int i = 0; i < SDL_GetNumTouchDevices(); ++i) {
        // Only a direct device has its touches on the screen itself; a touchpad is reported as
        // indirect and does not count.
        if (SDL_GetTouchDeviceType(SDL_GetTouchDevice(i)) == SDL_TOUCH_DEVICE_DIRECT) {
            return true;
        }
    }
    return false;
}

void readScreen(DeviceFacts& facts, int display) {
    if (SDL_DisplayMode mode; SDL_GetDesktopDisplayMode(display, &mode) == 0) {
        facts.screenWidth = mode.w;
        facts.screenHeight = mode.h;
    }
    // Must be set before the density is read, since the check below depends on it. Without a touch
    // screen, screenDpi keeps its default of 96.
    facts.maxTouchPoints = hasTouchScreen() ? ASSUMED_TOUCH_POINTS : 0;
    // Monitors and projectors often misstate their size, and would pass for phones.
    if (float dpi = 0; facts.maxTouchPoints > 0 && SDL_GetDisplayDPI(display, &dpi, nullptr, nullptr) == 0) {
        facts.screenDpi = dpi;
    }
}

} // namespace

DeviceFacts readDesktopFacts(int display) {
    DeviceFacts facts;
    facts.manufacturer = SDL_GetPlatform();
    if (utsname system{}; uname(&system) == 0) {
        facts.os = fmt::format("{} {}", system.sysname, system.release);
    }
    SDL_version version;
    SDL_GetVersion(&version);
    // SDL has three version numbers; the closing 0 makes up the four that runtimeVersion promises.
    facts.runtimeVersion = fmt::format("LNX {},{},{},0", version.major, version.minor, version.patch);
    // An empty list must not replace the default, because DeviceFacts::language() takes the first
    // entry unchecked.
    if (auto languages = preferredLanguages(); !languages.empty()) {
        facts.languages = std::move(languages);
    }
    if (const auto properties = readFile(BUILD_PROPERTIES_FILE)) {
        facts.buildProperties.emplace(properties->begin(), properties->end());
    }
    readScreen(facts, display);
    return facts;
}

std::size_t memoryInUse() {
    std::size_t totalPages = 0;
    std::size_t residentPages = 0;
    // The file counts in pages: first the whole address space, which is read just to get past it,
    // then the resident part. With pages of 4096 bytes, 500 resident pages give 2048000. If the
    // file cannot be read, the result is 0.
    std::ifstream("/proc/self/statm") >> totalPages >> residentPages;
    return residentPages * static_cast<std::size_t>(sysconf(_SC_PAGESIZE));
}

} // namespace quellan::platform
