#include "system/config/Deployment.h"

#include <algorithm>

#include "platform/Files.h"
#include "support/Embedded.h"
#include "support/Log.h"
#include "system/utils/Globals.h"

namespace quellan {
namespace {

constexpr char FILE_NAME[] = "deployment.json";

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

} // namespace

void Deployment::setUp() {
    apply(Value::parse(embeddedFile(FILE_NAME).value()).value());

    const std::string named = Globals::instance().getValue("deployment").toText();
    applyFile(named.empty() ? platform::executableFolder() + "/" + FILE_NAME : named, !named.empty());
}

void Deployment::applyFile(const std::string& path, bool required) {
    const std::optional<std::string> text = platform::readTextFile(path);
    if (!text) {
        if (required) {
            logWarning("Cannot read the deployment settings {}", path);
        }
        return;
    }
    // The parser's message may quote the file, keys and all, so it stays out of the log.
    const std::optional<Value> settings = Value::parse(*text);
    if (settings && settings->isObject()) {
        apply(*settings);
    } else {
        logWarning("The deployment settings {} are not a JSON object", path);
    }
}

void Deployment::apply(const Value& settings) {
    for (const auto& [key, field] : TEXT_SETTINGS) {
        this->*field = settings[key].toText(this->*field);
    }
    if (const Value& urls = settings["testMasterUrls"]; urls.isArray()) {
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

const std::string& Deployment::socialAppIdFor(const std::string& masterServerUrl) const {
    return std::ranges::count(testMasterUrls, masterServerUrl) > 0 ? socialTestAppId : socialAppId;
}

} // namespace quellan
