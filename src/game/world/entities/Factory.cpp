/*
 * Holds what is configured for the factory types and joins it with the server's records into the
 * state of single factories. The types have to be loaded through initData first, since a factory
 * without a configured type answers with no goods and era 0. On registration a factory joins its
 * colony, which then supplies the place behind the letter in its name. The mesh waits for a known
 * level, while panel and marker depend on the level or the era.
 */
#include "game/world/entities/Factory.h"

#include <fmt/core.h>

#include <cstddef>
#include <map>
#include <string>
#include <string_view>

#include "game/manager/StateManager.h"
#include "game/world/WorldScene.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/EntityScreens.h"
#include "game/world/entities/LocationRecord.h"
#include "support/Bounds.h"
#include "system/config/ConfigManager.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/load/LoadingManager.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

/// By the factory's place among its like in the colony, from 1.
constexpr std::string_view LETTERS = "XABCDEFGHIJK";
constexpr double BUILT_SCALE = 0.15;
constexpr double SITE_SCALE = 0.06;
constexpr double SHADOW_HALF_SIZE = 1.5;
// Squared, like the distances compared with it, so it stands for about 316 units on the map.
constexpr double MAX_SQR_COLONY_DISTANCE = 100000;

const FactoryConfig NOT_CONFIGURED;

/// The configuration outlives the world, and so the factories.
struct FactoryTypes : BaseObject, Singleton<FactoryTypes> {
    std::map<LocationType, FactoryConfig> configs;
};

// The values are matched to the fields of WaitBreakdown by position, so both must keep the same
// order. A missing factor counts as 0.
WaitBreakdown readWaitBreakdown(const Value& wait) {
    const auto seconds = [&](std::string_view key) { return wait[key].toNumber(0); };
    return {seconds("base"),      seconds("workload"), seconds("invest"), seconds("investGuild"),
            seconds("fillLevel"), seconds("majority"), seconds("result")};
}

} // namespace

Factory* Factory::find(int id) {
    return EntityManager::instance().getFactory(id);
}

void Factory::initData(const Value& records) {
    for (const Value& record : records.values()) {
        FactoryTypes::instance().configs[LocationType{record["id"].toInt()}] = {
            readGoods(record["input"]), readGoods(record["output"]), readEra(record["era"])};
    }
}

const FactoryConfig* Factory::getConfigData(LocationType type) {
    const auto& configs = FactoryTypes::instance().configs;
    const auto found = configs.find(type);
    return found != configs.end() ? &found->second : nullptr;
}

void Factory::setUp() {
    Location::setUp();
    base().fw = V3D::INV_X_AXIS;
    registerXEventListener(meshContainer(), RenderObject::DRAW_EVENT, &Factory::castShadow);
}

const FactoryConfig& Factory::constData() const {
    const FactoryConfig* config = getConfigData(locationType());
    return config ? *config : NOT_CONFIGURED;
}

// Only a building site is held back by its era; a built factory stays open whatever the phase is.
bool Factory::phaseOk() const {
    return level() > 0 || constData().era <= StateManager::instance().phase();
}

std::string Factory::name() const {
    // Place 1 gives A and place 11 gives K. Without a colony, or from place 12 on, the X at index
    // 0 is shown.
    const std::size_t place = mColony ? mColony->getFactoryIdx(*this) : 0;
    const char letter = LETTERS[place < LETTERS.size() ? place : 0];
    return fmt::format("{} {}", Loca::translate(fmt::format("SID_LOCATION_{}", enumName(locationType()))), letter);
}

std::string Factory::typeName() const {
    const Colony* colony = Colony::find(colonyId());
    return Loca::translate("SID_FACTORY") + (colony ? " " + colony->name() : "");
}

void Factory::applyData(const Value& data) {
    if (!checkLocationRecord(data)) {
        return;
    }
    // The present value is the fallback, so a missing field changes nothing. These fields are set
    // before Location::applyData, whose redraw and refresh then find them up to date.
    mMinimumBuildInvest = data["buildAmount"].toNumber(mMinimumBuildInvest);
    mBuildCount = readCount(data["buildCount"], mBuildCount);
    if (data["waitTime"].isObject()) {
        mWaitData = readWaitBreakdown(data["waitTime"]);
        mWaitTime = mWaitData->result;
    } else {
        mWaitTime = data["waitTimeResult"].toNumber(mWaitTime);
    }
    Location::applyData(data);
}

// Built 100 seconds ago with a block of 300, it returns 200. Without valid data buildTime() is 0,
// and the whole block is left.
int Factory::remainingBuildTime() const {
    return toInt(buildTime() + ConfigManager::settings()["factory"]["investBlockTime"].toNumber());
}

Value Factory::createObject() const {
    return Location::createObject().set("typeId", 1);
}

void Factory::recalcColonyId() {
    double best = MAX_SQR_COLONY_DISTANCE;
    for (const auto& [id, colony] : EntityManager::instance().colonies()) {
        // Of two equally near colonies the one with the lower id wins, as the map is walked in
        // order of id. With none in range the former id stays.
        if (const double squared = sqrDistance(pos(), colony->pos()); squared < best) {
            best = squared;
            setColonyId(id);
        }
    }
}

void Factory::onRegistered() {
    Location::onRegistered();
    // The colony must be registered already for the factory to join it here.
    mColony = Colony::find(colonyId());
    if (mColony) {
        mColony->addFactory(*this);
    }
}

void Factory::init() {
    Location::init();
    base().rotateUp(90 - rotation());
}

void Factory::loadMesh() {
    if (!levelKnown()) {
        return; // It would stand there as a building site until the server's answer.
    }
    const bool built = level() > 0;
    // Building sites of every type share the mesh with number 0.
    const std::string path = "mesh/f" + Utils::ndigits(built ? type() : 0, 2) + ".3do";
    const auto building = make<Mesh3D>(LoadingManager::instance().getMeshData(path), built ? BUILT_SCALE : SITE_SCALE);
    building->setExtraColor(toUint(Utils::random() * 0xFFFFFF));
    replaceMesh(building);
}

XDisplayObject* Factory::openSelector(const Value& params) {
    XDisplayObject* panel = nullptr;
    if (!isEditingRoute()) {
        if (phaseOk()) {
            panel = EntityScreens::get().openFactoryPanel(id(), preselection(params));
        } else if (isAccessible() && !connected()) {
            TrackManager::instance().startBuyDialog(id());
        }
    }
    Location::openSelector(params);
    return panel;
}

Ref<XDisplayObject> Factory::createMiniInfo() {
    // Without a marker showMiniInfo shows nothing, and asks again the next time it is called to
    // show one.
    return phaseOk() ? EntityScreens::get().createFactoryMarker() : nullptr;
}

void Factory::castShadow() {
    if (mesh()) {
        WorldScene::get().dynamicShadow(pos().x, pos().z, SHADOW_HALF_SIZE);
    }
}

} // namespace quellan
