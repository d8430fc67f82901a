/*
 * Stores the embedded settings as a table at setup, where failing to parse them throws, and
 * answers feature queries by searching the stored feature list.
 */
#include "system/config/ConfigManager.h"

#include <algorithm>

#include "support/Embedded.h"

namespace quellan {

void ConfigManager::setUp() {
    XEventDispatcher::setUp();
    setData("settings", Value::parse(embeddedFile("settings.json").value()).value());
}

bool ConfigManager::hasFeature(Feature feature) const {
    return std::ranges::count(getData("features")["list"].items(), Value(feature)) > 0;
}

} // namespace quellan
