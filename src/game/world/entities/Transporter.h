#pragma once

#include <algorithm>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "enums/TransporterAttributeType.h"
#include "game/data/TransporterRecord.h"
#include "game/plugins/IItemReceiver.h"
#include "game/profile/Modifier.h"
#include "game/world/entities/TransporterEffects.h"
#include "game/world/entities/TransporterMotion.h"
#include "game/world/entities/WorldEntity.h"

namespace quellan {

class Location;
class TransporterView;
struct TransporterLook;
struct TransporterType;

/// The bit numbers of a transporter's warnings.
enum class TransporterFlags {
    /// Some good on its route has fewer containers than it could carry.
    LOW_LOAD = 1,
    /// Its route carries a good that it is not built for.
    BAD_GOOD = 2,
};

/// One vehicle of a fleet: the server's record of it, the figures that follow from that, its place in the world and
/// the player's commands for it. Its fleet view makes and owns it. Everything stays readable after `dispose`.
class Transporter : public WorldEntity, public IItemReceiver {
public:
    using Attribute = TransporterAttributeType;

    /// A plugin was put in or taken out.
    static constexpr EventType ITEM_CHANGE_EVENT = "transporter:itemChange";
    /// It has begun to wait at a location, and has left it. Both have the transporter as their subject.
    static constexpr EventType WAIT = "transporter::wait";
    static constexpr EventType START_ROUTE = "transporter::startRoute";
    /// The server has taken a route that this object sent.
    static constexpr EventType ROUTE_UPDATE = "transporter::routeUpdate";

    /// In any fleet; null when there is none.
    static Transporter* find(int id);
    static double getTransporterSize(int type);
    /// A new model of it in its group's paint, at this multiple of its type's size.
    Ref<Mesh3D> createMesh(double scale) const;

    /// Logs and skips a record that names an unknown type or good.
    void applyData(const Value& data) override;

    // What it is.
    void setType(int type) override;
    const TransporterType& constData() const;
    const TransporterLook& settings() const { return *mLook; }
    /// The era of its type.
    int phase() const { return mPhase; }
    bool isBonus() const;
    std::string icon() const override { return mIcon; }
    std::string typeName() const override;
    std::string name() const override;
    bool hasCustomName() const { return name() != defaultName(); }
    bool isGoodGood(GoodType good) const;
    const std::vector<GoodGroupType>& getGoodGroups() const;
    GoodGroupType goodGroupType() const;

    // Its leg and its route.
    int origin() const { return mRecord.origin; }
    int destination() const { return mRecord.destination; }
    /// Empty until a route is known.
    const std::vector<ScheduleEntry>& stops() const;
    /// Without a list, the route is unknown.
    void setRawStops(std::optional<std::vector<ScheduleEntry>> stops) { mRecord.stops = std::move(stops); }
    /// Seconds until the departure and until the arrival; negative once they have passed.
    double startTime() const;
    double arrivalTime() const;
    double duration() const { return mRecord.arrivalTime - mRecord.startTime; }
    /// How long the wait before departure still was when the leg was reported.
    double overallWaitTime() const { return std::max(0.0, mRecord.startTime); }

    // Its load.
    GoodType currentGoodType() const { return mRecord.goodType; }
    int currentGoodAmount() const { return mRecord.goodAmount; }
    const std::map<GoodType, int>& usedContainers() const { return mRecord.containers; }
    const std::map<GoodType, int>& currentGoods() const { return usedContainers(); }
    int getUsedContainersByType(GoodType good) const;

    // Its state and its earnings.
    /// In percent.
    double condition() const { return mRecord.condition; }
    bool needsRepair() const;
    double repairCosts() const { return mRecord.repairCosts; }
    double profitHour() const { return std::max(0.0, mRecord.profitHour); }
    const std::vector<double>& profits() const { return mRecord.profits; }
    double profitTendency() const { return mRecord.profitTendency; }
    bool boost() const { return mRecord.boost; }
    bool transporterActive() const { return mRecord.active; }
    bool restricted() const { return mRecord.restricted; }
    void setRestricted(bool restricted) { mRecord.restricted = restricted; }
    /// The speed that the server reports; 0 while it stands.
    double currentSpeed() const { return waiting() || parking() ? 0 : mRecord.speed; }

    // Its attributes: (base + research) * (1 + the plugin's factor) + the plugin's amount.
    double getBaseAttrib(Attribute attribute) const;
    double getResearchBonus(Attribute attribute) const;
    Modifier getPluginMod(Attribute attribute) const;
    double getAttrib(Attribute attribute) const;
    /// With the boost and the condition.
    double speed() const;
    int capacity() const;
    double reliability() const { return getAttrib(Attribute::RELIABILITY); }
    double efficiency() const { return getAttrib(Attribute::EFFICIENCY); }

    int baseCosts() const;
    int costs() const;
    int sellPrice() const;

    // Warnings, kept for the player's own transporters only.
    std::uint32_t flags() const { return mFlags; }
    bool getFlag(TransporterFlags flag) const { return (mFlags & bitOf(flag)) != 0; }
    void setFlag(TransporterFlags flag, bool on = true) { mFlags = on ? mFlags | bitOf(flag) : mFlags & ~bitOf(flag); }
    bool lowLoad() const { return getFlag(TransporterFlags::LOW_LOAD); }
    /// The price of the licences that a full load lacks.
    int upgradeLicenseCost() const { return mUpgradeLicenseCost; }

    // Its fleet.
    TransporterView* view() const { return mView; }
    void setView(TransporterView* view);
    bool playerTransporter() const { return mPlayerTransporter; }
    /// Its neighbours in the fleet, round the ends; itself outside a fleet.
    Transporter& next() { return neighbour(1); }
    Transporter& previous() { return neighbour(-1); }

    // In the world.
    bool active() const override { return true; }
    bool visible() const override;
    void update() override;
    /// Hides it in the waiting list of the leg's origin.
    void wait();
    /// Takes it out of the waiting list and shows it.
    void start();
    bool waiting() const { return mWaitingLoc.get() != nullptr; }
    /// It stands at a location without a route.
    bool parking() const;
    double posOnTrack() const { return mMotion.posOnTrack(); }
    bool lightOn() const { return mMotion.lightOn(); }
    /// Replaces the marker that floats over a watched player's transporter.
    void createMiniInfo();
    XDisplayObject* openSelector(const Value& params = {}) override;

    // Commands. Each applies the server's answer and tells the player.
    /// When it is done to the whole fleet, one tells for all, and the others are quiet unless they fail.
    void repair(IRequestHandler* requestHandler = nullptr, bool quiet = false);
    void toggleBoost(IRequestHandler* requestHandler = nullptr, bool quiet = false);
    /// The callback runs once the transporter is sold, just before it is disposed.
    void sell(const Callback<>& callback = {}, const Callback<>& onRefused = {});
    void rename(std::string_view name, IRequestHandler* requestHandler = nullptr);
    /// Sends it back and forth with one good.
    void send(int origin, int destination, GoodType good, const Callback<>& onDeparture = {});
    /// The stops are an array of the server's stop records (see `ScheduleEntry::writeWorkingStops`).
    void sendSchedule(const Value& stops, const Callback<>& onDeparture = {});
    /// Sends the held route again, silently.
    void refreshSchedule();
    /// Takes the answer to a route that was sent for it, and fetches the details that follow from that.
    void applyNewRoute(const Value& answer);
    /// The toast for a route that the server has taken.
    static void announceDeparture();

    /// Asks for the current leg, unless such a question is open or has just brought none.
    void updateData() override;
    /// The callback runs only on success.
    void updateDetails(const Callback<>& callback = {});

    const std::vector<int>& slots() const override { return mRecord.slots; }
    bool hasFreeSlot() const { return slots().front() <= 0; }
    void useItem(int fromSlot, int targetSlot = 0) override;
    void removeItem(int fromSlot = 0, IRequestHandler* button = nullptr) override;

protected:
    void setUp() override;
    void onDispose() override;
    void onShowMesh() override;

private:
    static constexpr std::uint32_t bitOf(TransporterFlags flag) { return 1u << static_cast<int>(flag); }

    std::string defaultName() const;
    void updateWarnings();
    Transporter& neighbour(int step);

    void setStanding(bool standing);
    void leaveWaitingList();
    /// Whether the end of its leg brings another one, or finds it parked.
    bool hasLegToEnd() const;
    double legFraction() const;
    void runLeg();

    void onRouteSent(NetRequest& request);
    void onLeg(NetRequest& request);
    void onItemMoved(const NetRequest& request, std::string_view toast);

    TransporterRecord mRecord;
    TransporterMotion mMotion;
    TransporterEffects mEffects;

    const TransporterLook* mLook = nullptr;
    std::string mIcon;
    int mPhase = 0;
    std::uint32_t mFlags = 0;
    int mUpgradeLicenseCost = 0;

    Weak<TransporterView> mView;
    bool mPlayerTransporter = true;
    /// Between `wait` and `start`, even while the location is not there to wait in.
    bool mStanding = false;
    Weak<Location> mWaitingLoc;
    Ref<BaseObject> mMiniInfo;
    bool mUpdateDataLocked = false;
};

} // namespace quellan
