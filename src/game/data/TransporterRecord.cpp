#include "game/data/TransporterRecord.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <span>
#include <utility>

#include "game/data/TransporterTypes.h"
#include "game/plugins/InventoryManager.h"
#include "support/Bounds.h"
#include "support/Log.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr double PERCENT = 100;

double wholeSum(std::span<const double> numbers) {
    int sum = 0;
    for (const double number : numbers) {
        sum = toInt(sum + number);
    }
    return sum;
}

double tendencyOf(std::span<const double> profits) {
    const std::size_t half = profits.size() / 2;
    const double tendency = (1 + wholeSum(profits.first(half))) / (1 + wholeSum(profits.subspan(half, half))) - 1;
    return std::isfinite(tendency) ? tendency : 0;
}

bool isBadGood(const Value& id) {
    return id.toInt() != 0 && !GoodUtils::isKnown(GoodType{id.toInt()});
}

/// What is unknown in the record, or null.
const char* findUnknown(const Value& data) {
    if (data["typeId"].isSet() && !TransporterTypes::isKnownType(data["typeId"].toInt())) {
        return "type";
    }
    bool badGood = isBadGood(data["loadedGood"]["goodType"]);
    for (const Value& entry : data["goods"].items()) {
        badGood |= isBadGood(entry["goodType"]);
    }
    for (const Value& stop : data["loopRoute"]["stops"].items()) {
        badGood |= isBadGood(stop["load"]) || isBadGood(stop["unload"]);
    }
    return badGood ? "good" : nullptr;
}

void take(const Value& value, bool& flag) {
    flag = value.isSet() ? value.truthy() : flag;
}

} // namespace

bool TransporterRecord::check(const Value& data) {
    const char* unknown = findUnknown(data);
    if (unknown) {
        logWarning("Skipping a record of transporter {}: it names an unknown {}", data["id"].toInt(), unknown);
    }
    return !unknown;
}

void TransporterRecord::apply(const Value& data) {
    applyLeg(data);
    applyLoad(data);
    applyEarnings(data);
    applyEquipment(data);
    if (data["name"].isSet()) {
        name = data["name"].toText();
    }
    take(data["active"], active);
    restricted = data["restricted"].truthy();
}

void TransporterRecord::applyLeg(const Value& data) {
    if (data["loopRoute"].isObject()) {
        const Value& route = data["loopRoute"]["stops"];
        stops = route.isArray() ? std::optional(ScheduleEntry::readList(route)) : std::nullopt;
    }
    origin = data["from"].toInt(origin);
    destination = data["to"].toInt(destination);
    speed = data["speed"].toNumber(speed);
    if (data["arrives"].isSet() && data["started"].isSet()) {
        timestamp = Utils::timer();
        arrivalTime = data["arrives"].toNumber(0);
        startTime = data["started"].toNumber(0);
    }
}

void TransporterRecord::applyLoad(const Value& data) {
    goodType = GoodType{data["loadedGood"]["goodType"].toInt()};
    goodAmount = data["loadedGood"]["number"].toInt(goodAmount);
    if (data["goods"].isArray()) {
        containers.clear();
        for (const Value& entry : data["goods"].items()) {
            containers[GoodType{entry["goodType"].toInt()}] = readBounded(entry["number"], LOAD_BOUND);
        }
    }
}

void TransporterRecord::applyEarnings(const Value& data) {
    profitHour = data["profitHour"].toNumber(profitHour);
    if (data["profits"].isArray()) {
        profits = data["profits"].toNumbers();
        profitTendency = tendencyOf(profits);
    }
}

void TransporterRecord::applyEquipment(const Value& data) {
    if (const double state = data["state"].toNumber(NOT_A_NUMBER); !std::isnan(state)) {
        condition = state * PERCENT;
    }
    repairCosts = data["repair"].toNumber(repairCosts);
    take(data["boost"], boost);
    if (data.has("upgrades")) {
        upgrades = data["upgrades"].isArray() ? std::optional(data["upgrades"].toInts()) : std::nullopt;
    }
    if (data["inventory"].isObject()) {
        slots = InventoryManager::readSlots(data["inventory"]);
        slots.resize(std::max<std::size_t>(slots.size(), 1));
    }
}

} // namespace quellan
