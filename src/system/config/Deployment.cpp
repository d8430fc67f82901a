/*
 * Builds the settings in layers: the embedded JSON first, then at most one file over it. A file is
 * checked in full against the embedded values before any of it is applied, so a refused file
 * changes no member. Texts and lists replace what was there, while links are merged key by key.
 */
#include "system/config/Deployment.h"

#include <fmt/core.h>

#include <algorithm>
#include <filesystem>
#include <optional>
#include <stdexcept>
#include <string_view>
#include <system_error>
#include <utility>

#include "platform/Files.h"
#include "support/Embedded.h"
#include "support/Log.h"
#include "system/utils/Globals.h"

namespace quellan {
namespace {

constexpr char FILE_NAME[] = "deployment.json";

// Pairs each key with the member it fills. A new text setting needs a row here and an entry in the
// embedded file, or else a file that names it only draws the warning about unknown members.
constexpr std::pair<std::string_view, std::string Deployment::*> TEXT_SETTINGS[] = {
    {"masterUrl", &Deployment::masterUrl},
    {"accountUrl", &Deployment::accountUrl},
    {"gameUrl", &Deployment::gameUrl},
    {"applicationId", &Deployment::applicationId},
    {"webAnalyticsUrl", &Deployment::webAnalyticsUrl},
    {"webAnalyticsTrackingId", &Deployment::webAnalyticsTrackingId},
    {"gameAnalyticsUrl", &Deployment::gameAnalyticsUrl},
    {"gameAnalyticsGameKey", &Deployment::gameAnalyticsGameKey},
    {"gameAnalyticsSecretKey", &Deployment::gameAnalyticsSecretKey},
    {"socialAppId", &Deployment::socialAppId},
    {"socialTestAppId", &Deployment::socialTestAppId},
    {"socialGraphUrl", &Deployment::socialGraphUrl},
    {"socialPageUrl", &Deployment::socialPageUrl},
    {"votingUrl", &Deployment::votingUrl},
};

Value builtInSettings() {
    return Value::parse(embeddedFile(FILE_NAME).value()).value();
}

/// One address, or an object of them by language.
bool isLink(const Value& link) {
    // An empty object passes too, since all_of holds when there are no members.
    return link.isText() ||
           (link.isObject() && std::ranges::all_of(link.members(), &Value::isText, &Value::Member::value));
}

// The first element of the example sets the kind for the whole list, and an empty list passes.
// Members of an object are checked as links, so an object setting of another form would need its
// own rule here.
bool hasFormOf(const Value& example, const Value& value) {
    return value.kind() == example.kind() &&
           std::ranges::all_of(value.items(), [&](const Value& item) { return item.kind() == example[0].kind(); }) &&
           std::ranges::all_of(value.members(), isLink, &Value::Member::value);
}

/// Going on would lead the player to other servers than those asked for.
[[noreturn]] void refuse(const std::string& path, std::string_view reason) {
    throw std::runtime_error(fmt::format("cannot use the deployment settings {}: {}", path, reason));
}

} // namespace

void Deployment::setUp() {
    apply(builtInSettings());

    const Globals& globals = Globals::instance();
    const std::string beside = platform::executableFolder() + "/" + FILE_NAME;
    // A named file is not tested for existence, so a mistyped path ends in a refusal instead of
    // quietly leaving the defaults. The file beside the program is optional, and an error while
    // looking for it counts as absence.
    if (const Value named = globals.getValue("deployment"); named.isSet()) {
        applyFile(named.toText());
    } else if (std::error_code ignored; std::filesystem::exists(beside, ignored)) {
        applyFile(beside);
    }
}

void Deployment::applyFile(const std::string& path) {
    const std::optional<std::string> text = platform::readTextFile(path);
    if (!text) {
        refuse(path, "the file cannot be read");
    }
    // The parser's message may quote the file, keys and all, so it is not passed on.
    const std::optional<Value> settings = Value::parse(*text);
    if (!settings || !settings->isObject()) {
        refuse(path, "the file is not a JSON object");
    }
    const Value defaults = builtInSettings();
    for (const auto& [key, value] : settings->members()) {
        if (!defaults.has(key)) {
            logWarning("The deployment settings {} have the unknown member \"{}\"", path, key);
        } else if (!hasFormOf(defaults[key], value)) {
            // Quotes the built-in value and not the one found, which could be a key.
            refuse(path,
                   fmt::format("\"{}\" has the wrong type; the built-in value is {}", key, defaults[key].toJson()));
        }
    }
    apply(*settings);
}

void Deployment::apply(const Value& settings) {
    for (const auto& [key, field] : TEXT_SETTINGS) {
        // The current text is the fallback, so a key that is absent keeps the value of the layer
        // below.
        this->*field = settings[key].toText(this->*field);
    }
    if (const Value& urls = settings["testMasterUrls"]; urls.isArray()) {
        // A list is replaced whole: a file that names one test server drops the built-in ones.
        testMasterUrls.clear();
        for (const Value& url : urls.items()) {
            testMasterUrls.push_back(url.toText());
        }
    }
    if (const Value& ids = settings["modPlayerIds"]; ids.isArray()) {
        modPlayerIds = ids.toInts();
    }
    for (const auto& [key, address] : settings["links"].members()) {
        links.set(key, address);
    }
}

// Compares the whole text, so even an added slash at the end selects the live id.
const std::string& Deployment::socialAppIdFor(const std::string& masterServerUrl) const {
    return std::ranges::count(testMasterUrls, masterServerUrl) > 0 ? socialTestAppId : socialAppId;
}

} // namespace quellan
