#include "game/schedule/ScheduleManager.h"

#include <set>
#include <stdexcept>

#include "game/Notices.h"
#include "game/schedule/ScheduleEditor.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/WorldScene.h"
#include "game/world/entities/Transporter.h"
#include "support/Hook.h"
#include "support/Log.h"
#include "system/network/NetRequest.h"

namespace quellan {
namespace {

constexpr int NO_ENTITY = 0;

/// The tutorial of the first route shows the player where the load has to go.
void guideCameraInTutorial() {
    const TutorialManager* tutorials = TutorialManager::existing();
    if (tutorials && tutorials->currentId() == Tutorial::TRANSPORTER_WIDTHOUT_SHEDULE) {
        WorldScene::get().setCameraTarget(tutorials->destinationLocationId());
    }
}

void solveRouteTutorials() {
    if (TutorialManager* tutorials = TutorialManager::existing()) {
        tutorials->solve(Tutorial::DELIVERY_CHAIN, false);
        tutorials->solve(Tutorial::TRANSPORTER_WIDTHOUT_SHEDULE);
        tutorials->solve(Tutorial::LOW_TRANSPORTER_LOAD, false);
    }
}

} // namespace

void ScheduleManager::start(int transporterId) {
    Transporter* transporter = Transporter::find(transporterId);
    if (!transporter) {
        logWarning("Cannot edit the route of the unknown transporter {}", transporterId);
        return;
    }
    Hook<ScheduleEditor>::get().forceMapMode();
    ContainerManager::instance().updateData();

    if (Transporter* first = mTransporters.front()) {
        deselect(*first);
    }
    deselect(*transporter);
    select(*transporter, 0);
    mAwaitedId = transporterId;
    // An impatient player asks several times, and a later answer must not undo what they have edited since the first.
    transporter->updateDetails({this, [this, transporterId] {
                                    if (transporterId == mAwaitedId) {
                                        beginEditing();
                                    }
                                }});
}

void ScheduleManager::beginEditing() {
    mAwaitedId = 0;
    if (mTransporters.empty()) {
        return; // An earlier editing has ended meanwhile, and taken the selection along.
    }
    registerXEventListener(ContainerManager::instance(), ContainerManager::UPDATE_EVENT,
                           &ScheduleManager::onStopsChanged);
    // The map would glide away under the player's taps, along with the transporter, which still drives its old route.
    WorldScene::get().setCameraTarget(NO_ENTITY);
    mActive = true;
    mSchedule->clear();
    mCurrentLoadType = NOT_LOADING;
    findMissingContainers();
    dispatchSimpleXEvent(START_EVENT);
    mScreen = Hook<ScheduleEditor>::get().showScreen(mScreen);
}

void ScheduleManager::end() {
    if (!mActive) {
        throw std::logic_error("not active");
    }
    mActive = false;
    mScreen = nullptr;
    releaseXEventListeners(ContainerManager::existing());
    mCurrentLoadType = NOT_LOADING;
    mTransporters.forEach([this](Transporter& transporter) { deselect(transporter); });
    dispatchSimpleXEvent(END_EVENT);
}

void ScheduleManager::accept(IRequestHandler* requestHandler) {
    Value stops = Value::array();
    for (const ScheduleEntry& stop : schedule()) {
        stops.push(stop.toValue());
    }
    mTransporters.forEach([&](Transporter& transporter) {
        const bool first = &transporter == mTransporters.front();
        const auto onSuccess = [this, first, sent = Weak<Transporter>(&transporter)](NetRequest& request) {
            if (first) {
                solveRouteTutorials();
            }
            onSent(sent, request.data());
        };
        call("route/send", {{"transporterId", transporter.id()}, {"stops", stops}}, onSuccess, Notices::failureToast(),
             {}, requestHandler);
    });
}

void ScheduleManager::onSent(Transporter* transporter, const Value& answer) {
    if (!transporter) {
        return;
    }
    transporter->applyNewRoute(answer);
    if (!mActive || !deselect(*transporter)) {
        return;
    }
    if (mTransporters.empty()) {
        Transporter::announceDeparture();
        end();
    } else {
        findMissingContainers();
        dispatchSimpleXEvent(MULTI_TRANSPORTER_EVENT);
    }
}

void ScheduleManager::tell() {
    if (mTransporters.empty()) {
        return;
    }
    // A copy: the listeners of each step may change the transporter.
    const std::vector<ScheduleEntry> route = mTransporters.front()->stops();
    for (const ScheduleEntry& stop : route) {
        if (stop.unloads()) {
            appendUnload(stop.locationId, schedule().empty() ? stop.unloadType : schedule().back().loadType);
        }
        if (stop.loads()) {
            load(stop.locationId, stop.loadType);
        }
    }
}

void ScheduleManager::load(int locationId, GoodType good) {
    guideCameraInTutorial();
    if (schedule().empty() || schedule().back().locationId != locationId) {
        mSchedule->push_back({.locationId = locationId});
    }
    mSchedule->back().loadType = good;
    ScheduleEvent event(LOAD_EVENT, schedule().back());
    onStopsChanged();
    dispatchXEvent(event);
}

void ScheduleManager::unload(int locationId) {
    appendUnload(locationId, schedule().empty() ? NO_GOOD : schedule().back().loadType);
}

void ScheduleManager::appendUnload(int locationId, GoodType good) {
    mSchedule->push_back({.locationId = locationId, .unloadType = good});
    ScheduleEvent event(UNLOAD_EVENT, schedule().back());
    onStopsChanged();
    dispatchXEvent(event);
}

void ScheduleManager::deleteEntry() {
    if (!schedule().empty()) {
        mSchedule->pop_back();
    }
    onStopsChanged();
}

void ScheduleManager::deleteAll() {
    mSchedule->clear();
    onStopsChanged();
}

void ScheduleManager::onStopsChanged() {
    mCurrentLoadType = !schedule().empty() && schedule().back().loads() ? schedule().back().loadType : NOT_LOADING;
    findMissingContainers();
    dispatchSimpleXEvent(UPDATE_EVENT);
}

void ScheduleManager::findMissingContainers() {
    std::set<GoodType> goods;
    for (const ScheduleEntry& stop : schedule()) {
        if (stop.loads()) {
            goods.insert(stop.loadType);
        }
    }
    mMissingContainer.clear();
    double amount = 0;
    double costs = 0;
    for (const GoodType good : goods) {
        if (const int missing = countMissing(good); missing > 0) {
            mMissingContainer.push_back({good, missing});
            amount += missing;
            costs += missing * ContainerManager::getContainerPrice(good);
        }
    }
    mMissingContainerAmount = toInt(amount);
    mMissingContainerCosts = toInt(costs);
}

int ScheduleManager::countMissing(GoodType good) const {
    int missing = 0;
    for (const Transporter* transporter : mTransporters) {
        missing += transporter->capacity() - transporter->getUsedContainersByType(good);
    }
    return missing - ContainerManager::instance().getFreeContainer(good);
}

void ScheduleManager::buyMissingContainer(const RequestCallback& callback, IRequestHandler* handler) {
    ContainerManager::instance().buyContainer(mMissingContainer, callback, handler);
}

Transporter* ScheduleManager::transporter() const {
    return mTransporters.empty() ? mInitialTransporter.get() : mTransporters.front();
}

void ScheduleManager::addTransporter(Transporter& transporter) {
    if (!mInitialTransporter) {
        mInitialTransporter = &transporter;
    }
    if (!mTransporters.contains(&transporter)) {
        select(transporter, mTransporters.size());
        findMissingContainers();
        dispatchSimpleXEvent(MULTI_TRANSPORTER_EVENT);
    }
}

void ScheduleManager::removeTransporter(Transporter& transporter) {
    if (deselect(transporter)) {
        findMissingContainers();
        dispatchSimpleXEvent(MULTI_TRANSPORTER_EVENT);
    }
}

void ScheduleManager::select(Transporter& transporter, int position) {
    mTransporters.insert(position, &transporter);
    registerXEventListener(transporter, WorldEntity::REMOVED, &ScheduleManager::onTransporterRemoved);
    registerXEventListener(transporter, WorldEntity::DATA_UPDATE, &ScheduleManager::onStopsChanged); // Its licences.
}

bool ScheduleManager::deselect(Transporter& transporter) {
    releaseXEventListeners(&transporter);
    return mTransporters.remove(&transporter);
}

void ScheduleManager::onTransporterRemoved(XEvent& event) {
    removeTransporter(*event.targetAs<Transporter>());
    if (mActive && mTransporters.empty()) {
        end();
    }
}

} // namespace quellan
