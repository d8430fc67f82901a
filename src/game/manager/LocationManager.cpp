#include "game/manager/LocationManager.h"

#include <algorithm>
#include <cstdint>
#include <string_view>
#include <utility>

#include "game/world/data/TrackManager.h"
#include "game/world/entities/Factory.h"
#include "support/Log.h"
#include "system/network/NetRequest.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr std::string_view PATH = "location/short";
/// How long an open poll keeps the next one back, in milliseconds.
constexpr int ANSWER_PATIENCE = 100000;
/// After a question that failed, since no location is shown before it is known.
constexpr int RETRY_DELAY = 5000;
/// In a flight over the map, new locations come into view with nearly each frame. So many milliseconds of them share a
/// request.
constexpr int GATHERING_TIME = 100;

bool addOnce(std::vector<int>& ids, int id) {
    const bool isNew = std::ranges::find(ids, id) == ids.end();
    if (isNew) {
        ids.push_back(id);
    }
    return isNew;
}

} // namespace

void LocationManager::addRequest(const Location& location) {
    if (addOnce(mPolledIds, location.id())) {
        addOneTimeRequest(location);
    }
}

void LocationManager::removeRequest(const Location& location) {
    std::erase(mPolledIds, location.id());
}

void LocationManager::addOneTimeRequest(const Location& location) {
    if (mOneTimeIds.empty()) {
        addDelay(GATHERING_TIME, [this] {
            if (!mOneTimeIds.empty()) {
                call(PATH, {{"ids", Value::arrayOf(std::exchange(mOneTimeIds, {}))}}, &LocationManager::applyAnswer,
                     [this] { pollIn(RETRY_DELAY); });
            }
        });
    }
    addOnce(mOneTimeIds, location.id());
}

void LocationManager::tick() {
    if (!mPolledIds.empty() && mNextTick < Utils::timer()) {
        fetchData();
    }
    TickObject::tick();
}

void LocationManager::fetchData() {
    pollIn(ANSWER_PATIENCE);
    // Those that have just come into view are among them.
    std::erase_if(mOneTimeIds, [this](int id) { return std::ranges::count(mPolledIds, id) > 0; });
    const auto onAnswer = [this](NetRequest& request) {
        pollIn(request.succeeded() ? LOCATION_UPDATE_INTERVALL : RETRY_DELAY);
        if (request.succeeded()) {
            applyAnswer(request);
        }
    };
    call(PATH, {{"ids", Value::arrayOf(mPolledIds)}}, onAnswer, onAnswer);
}

void LocationManager::pollIn(int milliseconds) {
    mNextTick = Utils::timer() + milliseconds;
}

void LocationManager::applyAnswer(NetRequest& request) {
    for (const Value& record : request.data().items()) {
        if (Location* location = Location::find(record["id"].toInt())) {
            location->applyData(record);
        } else {
            logWarning("Skipping the record of the unknown location {}", record["id"].toInt());
        }
    }
    dispatchSimpleXEvent(LOCATION_UPDATE);
}

Factory* LocationManager::isGoodConnected(GoodType good) {
    for (const int id : TrackManager::instance().availableLocations()) {
        if (Factory* factory = Factory::find(id); factory && factory->isOutputGood(good)) {
            return factory;
        }
    }
    return nullptr;
}

Location* LocationManager::isConsumerConnected(GoodType good) {
    for (const int id : TrackManager::instance().availableLocations()) {
        if (Location* location = Location::find(id); location && location->isInputGood(good)) {
            return location;
        }
    }
    return nullptr;
}

} // namespace quellan
