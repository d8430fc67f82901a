/*
 * Runs a settlement from its records: its goods lists, level, mesh, shadow, fireworks and map
 * icons. `applyData` takes the colony's own fields and leaves the rest to `Location`. A level
 * change sets an end time for fireworks that survives hiding, so `onShow` can resume them. The
 * colonies share a single shadow image, so one that is shown without owning it marks its shadow as
 * outdated, and `update` bakes it once the mesh is ready.
 */
#include "game/world/entities/Colony.h"

#include <algorithm>
#include <cstddef>
#include <string>
#include <vector>

#include "game/utils/GoodUtils.h"
#include "game/world/WorldScene.h"
#include "game/world/ZoomMap.h"
#include "game/world/entities/ColonyMesh3D.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/EntityScreens.h"
#include "game/world/entities/Factory.h"
#include "game/world/entities/LocationRecord.h"
#include "support/Bounds.h"
#include "system/gfx/buffer/Injection.h"
#include "system/gfx/mesh/MeshSlot.h"
#include "system/load/LoadingManager.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr double MESH_SCALE = 0.35;
constexpr int LAST_MESH_LEVEL = 51;
constexpr double MARKER_HALF_SIZE = 5.5;
constexpr double LEVEL_FIREWORKS_MS = 60000;

/// All colonies write the same fixed slots of the location pool: these first, then the primary goods.
constexpr Billboard EMBLEM[] = {
    {"radial_gradient", {0, 0}, 4, 4, 0xAFFFFFFF},
    {"icon_white_colony", {0, 0}, 3, 3, 0xFFFFFF00},
    {"ui_ring_halfcircle", {0, -4}, 8, 4, 0xFF00FF00},
    {"icon_delivery_in", {0, -3.5}, 1.5},
};
constexpr Point GOOD_PLACES[] = {{-3, -2}, {-1.5, -6}, {1.5, -6}, {3, -2}};
constexpr double GOOD_SIZE = 2.5;
constexpr Billboard GROUND_RING{"ui_hint_ring", {0, 0}, 7};

/// What the colonies have in common.
struct AllColonies : BaseObject, Singleton<AllColonies> {
    int count = 0;
    /// There is one shadow image, and it holds this colony's shadow.
    Weak<Colony> shadowOwner;
};

} // namespace

Colony* Colony::find(int id) {
    return EntityManager::instance().getColony(id);
}

void Colony::resetCounter() {
    // Without the singleton there is nothing to reset, as its count starts at 0.
    if (AllColonies* all = AllColonies::existing()) {
        all->count = 0;
    }
}

void Colony::setUp() {
    Location::setUp();
    // Incremented before use, so the first colony is number 1. The number picks the text for
    // `name`.
    mNumber = ++AllColonies::instance().count;
    base().rotateUp(45);
    // Another mesh casts another shadow. The handler only sets the mark, since the new mesh may
    // still be loading.
    registerXEventListener(meshContainer(), MeshSlot::REPLACED, [this] { mShadowOutdated = true; });
}

std::string Colony::name() const {
    return Loca::translate("SID_COLONY_" + Utils::ndigits(mNumber, 2));
}

std::string Colony::typeName() const {
    return Loca::translate("SID_LOCATION_COLONY");
}

void Colony::applyData(const Value& data) {
    // A record that fails the check changes nothing, not even in the base class.
    if (!checkLocationRecord(data)) {
        return;
    }
    mMaxLevel = readLevel(data["maxLevel"], mMaxLevel);
    mActivePlayers = data["activePlayers"].toInt(mActivePlayers);
    if (data["primary"].isArray()) {
        mPrimary = readGoods(data["primary"]);
    }
    // Replaces the order taken from `primary` above by one sorted by stock. `mInput` is rebuilt
    // only here, so a record without storage leaves it alone.
    if (data["storage"].isArray()) {
        sortGoodsByStock(data["storage"]);
    }
    Location::applyData(data);
}

void Colony::sortGoodsByStock(const Value& storage) {
    std::vector<Value> entries = storage.values();
    // Stocks of 30, 5 and 12 come out as 5, 12, 30. A missing number counts as 0, and equal stocks
    // keep the order of the record.
    std::ranges::stable_sort(entries, {}, [](const Value& entry) { return entry["number"].toNumber(0); });

    Goods primary;
    Goods others;
    for (const Value& entry : entries) {
        // An entry without a type is read as -1, and goods that `isKnown` rejects are dropped.
        if (const GoodType good{entry["goodType"].toInt(-1)}; GoodUtils::isKnown(good)) {
            (isPrimaryGood(good) ? primary : others).push_back(good);
        }
    }
    mPrimary = primary;
    mInput = primary;
    mInput.insert(mInput.end(), others.begin(), others.end());
}

void Colony::setLevel(int newLevel) {
    // The first level that a colony learns is no reason to celebrate.
    const bool celebrates = newLevel != level() && level() != 0;
    // Must follow the comparison above, which needs the old level.
    Location::setLevel(newLevel);
    if (celebrates) {
        // Set for an inactive colony too, so that the fireworks can start if it is shown within
        // the minute.
        mFireworksEnd = Utils::timer() + LEVEL_FIREWORKS_MS;
        if (active()) {
            startFireWorks(LEVEL_FIREWORKS_MS);
        }
    }
}

Value Colony::createObject() const {
    return Location::createObject().set("typeId", 0).set("level", 1);
}

void Colony::addFactory(Factory& factory) {
    mFactories.push_back(&factory);
}

int Colony::getFactoryIdx(const Factory& factory) const {
    int place = 0;
    for (const Factory* other : mFactories) {
        // The comparison adds 1 or 0: for the last of three factories of types A, B, A the count
        // goes 1, 1, 2. A factory that is gone reads as null and is not counted, so those after it
        // move down by one.
        place += other && other->type() == factory.type();
        if (other == &factory) {
            return place;
        }
    }
    return 0;
}

void Colony::startFireWorks(double milliseconds) {
    if (mFireworks && mFireworks->valid()) {
        return;
    }
    mFireworksEnd = Utils::timer() + milliseconds;
    // The second argument grows slowly with the level: 4 at level 0, 5 at level 30. Dividing by a
    // double keeps the fraction.
    mFireworks = registerObject(WorldScene::get().addFireworks(milliseconds, 4 + level() / 30.0, baseHandle()));
}

bool Colony::fireworkTimer() const {
    return mFireworksEnd > Utils::timer();
}

void Colony::loadMesh() {
    // Level 0 means that no level is known yet, so there is no mesh to choose.
    if (level() <= 0) {
        replaceMesh(nullptr);
        return;
    }
    // Levels above the last one share its mesh, so level 60 looks the same as level 51.
    const std::string path = "mesh/colony" + Utils::ndigits(std::min(level(), LAST_MESH_LEVEL), 3) + ".3do";
    replaceMesh(make<ColonyMesh3D>(LoadingManager::instance().getMeshData(path), MESH_SCALE, nullptr, this));
}

void Colony::restoreShadow() {
    // Only the owner's shadow is in the image, so marking that colony is enough. The baking itself
    // waits for its next `update`.
    if (Colony* owner = AllColonies::instance().shadowOwner) {
        owner->mShadowOutdated = true;
    }
}

void Colony::update() {
    // While parts of the mesh are missing the mark stays set, and each update asks again.
    if (mShadowOutdated && meshContainer()->loadAhead()) {
        mShadowOutdated = false;
        renderShadowMap();
    }
    Location::update();
}

void Colony::renderShadowMap() {
    WorldScene& scene = WorldScene::get();
    if (!scene.bakesShadows()) {
        return;
    }
    // The previous owner is not told. It finds out in its next `onShow`, when it compares itself
    // with the owner.
    AllColonies::instance().shadowOwner = this;
    kill(mShadow);
    mShadow = registerObject(scene.bakeColonyShadow(*meshContainer(), pos().x, pos().z));
    // The marker does not depend on the mesh, so it is made once and kept, while the shadow is
    // replaced at each bake.
    if (!mMarker) {
        mMarker = registerObject(scene.addColonyMarker(pos().x, pos().z, MARKER_HALF_SIZE));
    }
}

XDisplayObject* Colony::openSelector(const Value& params) {
    // While a route is being edited no panel opens and the result is null, but the base class
    // still gets the call.
    XDisplayObject* panel =
        isEditingRoute() ? nullptr : EntityScreens::get().openColonyPanel(id(), preselection(params));
    Location::openSelector(params);
    return panel;
}

Ref<XDisplayObject> Colony::createMiniInfo() {
    return EntityScreens::get().createColonyMarker();
}

void Colony::updateZoomGoods() {
    ZoomMap& map = ZoomMap::get();
    map.setBillboard(BillboardPool::GROUND, 0, pos(), GROUND_RING);
    int slot = 0;
    for (const Billboard& billboard : EMBLEM) {
        map.setBillboard(BillboardPool::LOCATION, slot++, pos(), billboard);
    }
    // All four places are written even when there are fewer goods, because an icon that another
    // colony left in the shared slots would stay otherwise. The emblem takes slots 0 to 3 and the
    // goods 4 to 7.
    for (std::size_t i = 0; i < std::size(GOOD_PLACES); ++i) {
        const GoodType good = i < mPrimary.size() ? mPrimary[i] : NO_GOOD;
        map.setBillboard(BillboardPool::LOCATION, slot++, pos(), {GoodUtils::getIcon(good), GOOD_PLACES[i], GOOD_SIZE});
    }
}

void Colony::onShow() {
    if (AllColonies::instance().shadowOwner != this) {
        mShadowOutdated = true;
    }
    Location::onShow();
    // Only the time left is used: 20 seconds into a minute of fireworks, they run for 40 more.
    if (fireworkTimer()) {
        startFireWorks(mFireworksEnd - Utils::timer());
    }
}

void Colony::onHide() {
    kill(mFireworks);
    Location::onHide();
}

} // namespace quellan
