/*
 * Keeps the state that factories and colonies share and feeds it from two sources. The map record
 * gives id, place, rotation, type and perhaps the colony; the server's answers, requested by
 * updateData, then fill in level, goods and guild through applyData. A change of level reloads the
 * mesh at once or marks it for the next showing. Tracks build up both the list of neighbours,
 * which decides whether the place is accessible, and the node of the route graph. Waiting
 * transporters are dropped from their list when they are removed from the world.
 */
#include "game/world/entities/Location.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <optional>

#include "game/utils/GoodUtils.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/Transporter.h"
#include "game/world/terrain/MapFile.h"
#include "support/Bounds.h"
#include "support/GameRules.h"
#include "support/Log.h"
#include "support/Numbers.h"
#include "system/config/ConfigManager.h"
#include "system/network/NetRequest.h"

namespace quellan {
namespace {

// Fills the record up to RECORD_SIZE: four fields of 4 bytes and these 124 make 140, which leaves
// 12 of the 152 for the position. What is read here is not kept.
constexpr std::size_t RESERVED_BYTES = 124;
const Location::Goods NO_GOODS;

bool holds(const Location::Goods& goods, GoodType good) {
    return std::ranges::find(goods, good) != goods.end();
}

std::optional<GoodType> readGood(const Value& number) {
    const GoodType good{number.toInt(-1)};
    if (!GoodUtils::isKnown(good)) {
        logWarning("A location names the unknown good {}", enumValue(good));
        return std::nullopt;
    }
    return good;
}

} // namespace

Location* Location::find(int id) {
    return EntityManager::instance().getLocation(id);
}

void Location::applyData(const Value& data) {
    const bool isFirst = !levelKnown();
    // "pos" is not taken: the place comes from the map, and so does the colony if the map names one.
    mXp = data["xp"].toInt(mXp);
    // 0 means that no colony has been named yet. Once set, the id is not replaced by later
    // records.
    if (mColonyId == 0) {
        mColonyId = data["colId"].toInt();
    }
    mXpAdded = data["xpAdded"].toInt(mXpAdded);
    applyStorage(data["storage"]);
    mCapacity = data["capacity"].toInt(mCapacity);
    setLevel(readLevel(data["level"], level()));
    // A record without the field keeps the guild, while one whose field holds no number clears it
    // to NO_GUILD.
    if (data.has("guildId")) {
        setGuildId(data["guildId"].toInt(NO_GUILD));
    }
    mLeadingGuildShare = data["leaderGuildShare"].toNumber(mLeadingGuildShare);
    mMyGuildShare = data["myGuildShare"].toNumber(mMyGuildShare);
    setType(data["locationType"].toInt(type()));
    mBuilt = data["built"].toInt(mBuilt);

    WorldEntity::applyData(data);
    if (shown() && valid()) {
        updateZoomGoods();
        // While the level was unknown showMiniInfo refused to make a marker, so the first record
        // has to ask for it again.
        if (isFirst) {
            refresh();
        }
    }
}

void Location::applyStorage(const Value& entries) {
    for (const Value& entry : entries.items()) {
        if (const std::optional<GoodType> good = readGood(entry["goodType"])) {
            // An entry replaces all three values, and those it lacks become 0. Goods that the list
            // does not mention keep their former values.
            mStorage[*good] = {entry["price"].toNumber(0), entry["number"].toNumber(0), entry["delta"].toNumber(0)};
        }
    }
}

Location::Goods Location::readGoods(const Value& list) {
    Goods goods;
    for (const Value& item : list.items()) {
        if (const std::optional<GoodType> good = readGood(item)) {
            goods.push_back(*good);
        }
    }
    return goods;
}

void Location::updateData() {
    call("location", {{"id", id()}}, [this](NetRequest& request) { applyData(request.data()); });
}

void Location::read(ByteReader& in) {
    const int recordType = in.read<std::int32_t>();
    setId(in.read<std::int32_t>());
    base().pos = readMapPosition(in);
    mRotation = in.read<float>();
    mColonyId = in.read<std::int32_t>();
    in.readBytes(RESERVED_BYTES);
    if (!std::isfinite(mRotation)) {
        throw FormatError("the rotation of a location is no number");
    }
    // The type comes first in the record but is set last, once the rotation has proved to be a
    // finite number.
    setType(recordType);
}

// The order and widths must match those in read().
void Location::write(ByteWriter& out) const {
    out.write<std::int32_t>(type());
    out.write<std::int32_t>(id());
    pos().write(out);
    out.write<float>(static_cast<float>(mRotation));
    out.write<std::int32_t>(mColonyId);
    out.writeBytes(Bytes(RESERVED_BYTES));
}

Value Location::createObject() const {
    return {{"id", id()}, {"pos", Value{{"x", pos().x}, {"y", pos().z}}}, {"level", 0}, {"locationType", type()}};
}

void Location::setLevel(int level) {
    // An unknown level differs from 0, so the first report of a building site passes here and gets
    // its mesh. An inactive location only notes the change, and onShow loads the mesh later.
    if (level == mLevel) {
        return;
    }
    mLevel = level;
    mMeshOutdated = !active();
    if (active()) {
        loadMesh();
    }
}

double Location::levelProgress() const {
    const double xpPerLevel = ConfigManager::settings()["factory"]["xpPerLevel"].toNumber();
    const double lower = xpToReach(level(), xpPerLevel);
    const double upper = xpToReach(level() + 1, xpPerLevel);
    // If the level starts at 100 and the next at 200, an experience of 150 gives 0.5.
    return (mXp - lower) / (upper - lower);
}

int Location::buildTime() const {
    // The server's figure is counted down by the age of the data in milliseconds: 90 seconds, told
    // 30000 ms ago, leave 60.
    return dataValid() ? toInt(mBuilt - dataAge() / 1000.0) : 0;
}

void Location::setGuildId(int id) {
    if (id != mGuildId) {
        mGuildId = id;
        dispatchSimpleXEvent(GUILD_CHANGE_EVENT);
    }
}

Location::StoredGood Location::stored(GoodType good) const {
    const auto found = mStorage.find(good);
    return found != mStorage.end() ? found->second : StoredGood();
}

int Location::getPrice(GoodType good) const {
    return toInt(stored(good).price);
}

int Location::getStorageValue(GoodType good) const {
    return toInt(stored(good).number);
}

int Location::getStorageDelta(GoodType good) const {
    return toInt(stored(good).delta);
}

const Location::Goods& Location::input() const {
    return NO_GOODS;
}

const Location::Goods& Location::output() const {
    return NO_GOODS;
}

bool Location::isInputGood(GoodType good) const {
    return holds(input(), good);
}

bool Location::isOutputGood(GoodType good) const {
    return holds(output(), good);
}

bool Location::isPrimaryGood(GoodType good) const {
    return holds(primary(), good);
}

void Location::addTrack(Track& track) {
    if (mTracks.contains(&track)) {
        return;
    }
    mTracks.add(&track);
    const int otherId = track.otherEnd(id());
    // The neighbour is noted even if no location with that id is found, but then no edge is made
    // here. Two tracks to the same neighbour list it twice.
    mConnectedLocations.push_back(otherId);
    if (Location* other = find(otherId)) {
        astarNode().connect(other->astarNode(), track.costs(), track.type());
    }
}

void Location::removeTrack(Track& track) {
    mTracks.remove(&track);
}

AStarNode& Location::astarNode() {
    if (!mAStarNode) {
        // Made on first use, so id and position must be set before the first track is added.
        mAStarNode = std::make_unique<AStarNode>(id(), pos());
    }
    return *mAStarNode;
}

bool Location::connected() const {
    return TrackManager::instance().isUserLocation(id());
}

bool Location::isAccessible() const {
    const auto isConnected = [](int id) { return TrackManager::instance().isUserLocation(id); };
    return connected() || std::ranges::any_of(mConnectedLocations, isConnected);
}

void Location::addWaitingTransporter(Weak<Transporter> transporter) {
    if (!transporter || mWaitingTransporters.contains(transporter)) {
        return;
    }
    // Listeners are told before the transporter enters the list, so they do not find it there yet.
    // The check above keeps a second call from repeating the event and the listener.
    dispatchSimpleXEvent(START_WAITING_EVENT, transporter.get());
    mWaitingTransporters.add(transporter);
    registerXEventListener(transporter, REMOVED,
                           [this](XEvent& event) { removeWaitingTransporter(event.subjectAs<Transporter>()); });
}

void Location::removeWaitingTransporter(Transporter* transporter) {
    // The listener goes along with the entry, so that a transporter which has left does not call
    // back here when it is removed.
    releaseXEventListeners(transporter);
    mWaitingTransporters.remove(transporter);
}

void Location::onDispose() {
    // The marker goes back to its pool and the slots to the zoomed-out map before the base class
    // is disposed. After onHide both calls find nothing left to do.
    showMiniInfo(false);
    releaseBillboards();
    WorldEntity::onDispose();
}

} // namespace quellan
