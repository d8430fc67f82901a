#include "system/config/ConfigManager.h"

#include "support/Embedded.h"

#include <algorithm>

namespace quellan {

void ConfigManager::setUp() {
    XEventDispatcher::setUp();
    setData("settings", Value::parse(embeddedFile("settings.json").value()).value());
}

bool ConfigManager::hasFeature(Feature feature) const {
    return std::ranges::count(getData("features")["list"].items(), Value(feature)) > 0;
}

} // namespace quellan
