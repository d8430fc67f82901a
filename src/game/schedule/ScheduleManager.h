#pragma once

#include <memory>
#include <vector>

#include "game/manager/ContainerManager.h"
#include "game/schedule/ScheduleEntry.h"
#include "system/basic/SafeList.h"
#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

class Transporter;

/// The event of a stop that was added or changed. It is the last one of the schedule.
struct ScheduleEvent : XEvent {
    ScheduleEvent(EventType eventType, const ScheduleEntry& stop) : XEvent(eventType), entry(stop) {}

    ScheduleEntry entry;
};

/// The route that is being edited: the transporters that will drive it, its stops, and the licences that it lacks.
class ScheduleManager : public XEventDispatcher, public Singleton<ScheduleManager> {
public:
    static constexpr EventType START_EVENT = "ScheduleManagerStartEvent";
    static constexpr EventType END_EVENT = "ScheduleManagerEndEvent";
    /// The stops or the player's licences have changed.
    static constexpr EventType UPDATE_EVENT = "ScheduleManagerUpdateEvent";
    /// Both are a `ScheduleEvent`, and follow the update event.
    static constexpr EventType LOAD_EVENT = "ScheduleManagerLoadEvent";
    static constexpr EventType UNLOAD_EVENT = "ScheduleManagerUnloadEvent";
    /// The selection has changed. Whoever has taken the route leaves it.
    static constexpr EventType MULTI_TRANSPORTER_EVENT = "ScheduleManager:multiTransporter";

    /// The `currentLoadType` of a route whose last stop loads nothing.
    static constexpr GoodType NOT_LOADING{-1};

    /// Editing begins, and its screen opens, when the transporter's details have arrived.
    void start(int transporterId);
    /// Throws `std::logic_error` unless a route is being edited. The stops stay until the next start.
    void end();
    bool active() const { return mActive; }
    /// Sends the route to every selected transporter. Editing ends when the last one has taken it.
    void accept(IRequestHandler* requestHandler = nullptr);

    /// Replays the route that the first selected transporter drives now.
    void tell();
    /// Loads at the last stop if that is at the location, else at a new one. `NO_GOOD` parks.
    void load(int locationId, GoodType good);
    /// Appends a stop that unloads what the last one loads.
    void unload(int locationId);
    void deleteEntry();
    void deleteAll();

    const std::vector<ScheduleEntry>& schedule() const { return *mSchedule; }
    /// The same list, for whoever follows it beyond the frame.
    std::shared_ptr<const std::vector<ScheduleEntry>> liveSchedule() const { return mSchedule; }
    GoodType currentLoadType() const { return mCurrentLoadType; }
    /// The route only sends the transporters somewhere to park.
    bool isBackToColony() const { return schedule().size() == 1 && !schedule().front().loads(); }

    void addTransporter(Transporter& transporter);
    void removeTransporter(Transporter& transporter);
    /// In the order of selection. One that is disposed leaves at once.
    const SafeList<Ref<Transporter>>& transporters() const { return mTransporters; }
    /// The first selected one; without any, the first that was ever added; or null.
    Transporter* transporter() const;

    const std::vector<ContainerOrder>& missingContainer() const { return mMissingContainer; }
    int missingContainerAmount() const { return mMissingContainerAmount; }
    int missingContainerCosts() const { return mMissingContainerCosts; }
    /// The callback runs on success and on failure.
    void buyMissingContainer(const RequestCallback& callback = {}, IRequestHandler* handler = nullptr);

private:
    void beginEditing();
    void appendUnload(int locationId, GoodType good);
    void onStopsChanged();
    void findMissingContainers();
    int countMissing(GoodType good) const;

    void select(Transporter& transporter, int position);
    bool deselect(Transporter& transporter);
    void onTransporterRemoved(XEvent& event);
    void onSent(Transporter* transporter, const Value& answer);

    bool mActive = false;
    /// The transporter whose details will begin the editing, or 0.
    int mAwaitedId = 0;
    SafeList<Ref<Transporter>> mTransporters;
    Weak<Transporter> mInitialTransporter;
    std::shared_ptr<std::vector<ScheduleEntry>> mSchedule = std::make_shared<std::vector<ScheduleEntry>>();
    GoodType mCurrentLoadType = NOT_LOADING;

    std::vector<ContainerOrder> mMissingContainer;
    int mMissingContainerAmount = 0;
    int mMissingContainerCosts = 0;

    Weak<BaseObject> mScreen;
};

} // namespace quellan
