/*
 * Requests the configuration, checks that it is usable and passes it on to the model. A failed
 * call and an answer without a speed factor both end in retryLater, which runs the whole task
 * again after the delay. The task finishes only once the tables have been applied.
 */
#include "game/config/ConfigUtil.h"

#include "game/data/TransporterTypes.h"
#include "game/habitat/HabitatManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/research/ResearchManager.h"
#include "game/utils/GoodUtils.h"
#include "game/world/entities/Factory.h"
#include "support/Log.h"
#include "system/config/ConfigManager.h"
#include "system/network/NetRequest.h"

namespace quellan {

void ConfigUtil::startTask() {
    keepAlive();
    call("config/data", {}, &ConfigUtil::onAnswer, &ConfigUtil::retryLater);
}

void ConfigUtil::onAnswer(NetRequest& request) {
    if (!request.data()["config"]["speedFactor"].isSet()) {
        logWarning("The server's configuration has no speed factor; asking again");
        retryLater();
        return;
    }
    applyData(request.data());
    finishTask();
}

void ConfigUtil::retryLater() {
    addDelay(RETRY_DELAY_MS, &ConfigUtil::startTask);
}

void ConfigUtil::applyData(const Value& tables) {
    // All raw tables are stored first, so an initData below that reads ConfigManager finds the new
    // configuration and not a mix of old and new.
    for (const auto& [name, table] : tables.members()) {
        ConfigManager::instance().setData(name, table);
    }
    Factory::initData(tables["factories"]);
    ResearchManager::instance().initData(tables["techs"]);
    TransporterTypes::initData(tables["transporters"]); // after the techs, to which it links the upgrades
    GoodUtils::initData(tables["goods"]);
    HabitatManager::initData(tables["buildings"]);
    InventoryManager::instance().initData(tables["items"]);
}

} // namespace quellan
