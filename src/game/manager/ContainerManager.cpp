#include "game/manager/ContainerManager.h"

#include <string_view>
#include <utility>

#include "game/manager/StateManager.h"
#include "game/utils/GoodUtils.h"
#include "support/Bounds.h"
#include "support/Log.h"
#include "system/config/ConfigManager.h"
#include "system/network/CopyKeeper.h"
#include "system/network/NetRequest.h"
#include "system/utils/Utils.h"

namespace quellan {

void ContainerManager::setUp() {
    XEventDispatcher::setUp();
    CopyKeeper::instance().keep(Copies::LICENCES, {this, &ContainerManager::updateData});
}

void ContainerManager::applyData(const Value& list) {
    for (const Value& record : list.items()) {
        if (const GoodType good{record["goodType"].toInt()}; GoodUtils::isKnown(good)) {
            setTo(good, readCount(record["free"]), readCount(record["used"]));
        } else {
            logWarning("Skipping the licences of the unknown good {}", enumValue(good));
        }
    }
}

void ContainerManager::setTo(GoodType good, int free, int used) {
    setCount(mFree, good, free);
    setCount(mUsed, good, used);
}

void ContainerManager::setCount(Counts& counts, GoodType good, int count) {
    const auto [entry, isNew] = counts.try_emplace(good, count);
    if (std::exchange(entry->second, count) != count || isNew) {
        notifyUpdate(good);
    }
}

int ContainerManager::countIn(const Counts& counts, GoodType good) {
    const auto found = counts.find(good);
    return found == counts.end() ? 0 : found->second;
}

int ContainerManager::getOverallContainer(GoodType good) const {
    return getFreeContainer(good) + getUsedContainer(good);
}

void ContainerManager::trade(std::string_view path, const std::vector<ContainerOrder>& list,
                             const RequestCallback& callback, IRequestHandler* handler) {
    Value orders = Value::array();
    for (const ContainerOrder& order : list) {
        orders.push({{"goodType", order.goodType}, {"number", order.number}});
    }
    const auto onTraded = [this, callback](NetRequest& request) {
        applyData(request.data()["containers"]);
        callback(request);
    };
    call(path, {{"list", orders}}, onTraded, callback, {}, handler);
}

void ContainerManager::updateData() {
    call("player/containers", {}, [this](NetRequest& request) { applyData(request.data()); });
}

double ContainerManager::getContainerPrice(GoodType good) {
    return StateManager::instance().licensePriceFactor() *
           Utils::polynom(getContainerLevel(good), ConfigManager::settings()["misc"]["containerPricesFactors"]);
}

double ContainerManager::getContainerSellPrice(GoodType good) {
    return getContainerPrice(good) * ConfigManager::settings()["transporter"]["sellPriceFactor"].toNumber(0);
}

double ContainerManager::getContainerLevel(GoodType good) {
    return GoodUtils::getGoodLevel(good);
}

int ContainerManager::getContainerPhase(GoodType good) {
    return GoodUtils::getGoodPhase(good);
}

} // namespace quellan
