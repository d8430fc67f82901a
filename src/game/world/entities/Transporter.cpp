// The transporter's record and the figures that follow from it.
#include "game/world/entities/Transporter.h"

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/data/TransporterLook.h"
#include "game/data/TransporterView.h"
#include "game/manager/ContainerManager.h"
#include "game/manager/TransporterManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/plugins/TransporterItem.h"
#include "game/profile/ProfileManager.h"
#include "game/world/entities/Location.h"
#include "support/Bounds.h"
#include "system/config/ConfigManager.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr int NO_TYPE = -1;
constexpr double MESH_SCALE = 0.04;
constexpr double BEST_REPAIRABLE_CONDITION = 99;
constexpr double PER_PERCENT = 0.01;
/// A default name ends in the last two digits of the id.
constexpr int NAME_NUMBERS = 100;

double transporterSetting(std::string_view key) {
    return ConfigManager::settings()["transporter"][key].toNumber(1);
}

} // namespace

Transporter* Transporter::find(int id) {
    return TransporterManager::instance().getTransporter(id);
}

double Transporter::getTransporterSize(int type) {
    return TransporterLook::sizeOf(type);
}

void Transporter::setUp() {
    WorldEntity::setUp();
    WorldEntity::setType(NO_TYPE);
    mLook = &TransporterLook::of(NO_TYPE);
    registerXEventListener(meshContainer(), RenderObject::DRAW_EVENT, [this] { mEffects.draw(*this); });
}

void Transporter::applyData(const Value& data) {
    if (!valid() || !TransporterRecord::check(data)) {
        return;
    }
    mRecord.apply(data);
    WorldEntity::applyData(data);
    if (!valid()) {
        return;
    }

    if (mRecord.startTime > 0 || parking()) {
        wait();
    } else if (mWaitingLoc && mWaitingLoc.get() != Location::find(origin())) {
        leaveWaitingList();
    }
    mPhase = constData().era;
    mEffects.updateTrail(*this);
    if (mPlayerTransporter) {
        const auto shownFlags = mFlags;
        updateWarnings();
        if (mFlags != shownFlags) {
            tell(); // The fleet list has just shown the former ones.
        }
    }
    if (TransporterManager* manager = TransporterManager::existing()) {
        manager->dispatchSimpleXEvent(TransporterManager::UPDATE_EVENT);
    }
}

void Transporter::updateWarnings() {
    setFlag(TransporterFlags::LOW_LOAD, false);
    setFlag(TransporterFlags::BAD_GOOD, false);
    mUpgradeLicenseCost = 0;
    const int fullLoad = capacity();
    for (const auto& [good, containers] : usedContainers()) {
        if (const int lacking = fullLoad - containers; lacking > 0) {
            setFlag(TransporterFlags::LOW_LOAD);
            mUpgradeLicenseCost = toInt(mUpgradeLicenseCost + ContainerManager::getContainerPrice(good) * lacking);
        }
        if (!isGoodGood(good)) {
            setFlag(TransporterFlags::BAD_GOOD);
        }
    }
}

void Transporter::setType(int newType) {
    if (newType == type()) {
        return;
    }
    WorldEntity::setType(newType);
    mLook = &TransporterLook::of(newType);
    mIcon = TransporterTypes::getTransporterIcon(newType);
    replaceMesh(createMesh(MESH_SCALE));
}

const TransporterType& Transporter::constData() const {
    return TransporterTypes::getConfigData(type());
}

bool Transporter::isBonus() const {
    return TransporterTypes::isBonus(type());
}

std::string Transporter::typeName() const {
    return TransporterTypes::getTypeName(type());
}

std::string Transporter::name() const {
    return mRecord.name.empty() ? defaultName() : mRecord.name;
}

std::string Transporter::defaultName() const {
    return typeName() + " " + std::to_string(id() % NAME_NUMBERS);
}

bool Transporter::isGoodGood(GoodType good) const {
    return std::ranges::count(getGoodGroups(), GoodUtils::getGoodGroup(good)) > 0;
}

const std::vector<GoodGroupType>& Transporter::getGoodGroups() const {
    return constData().goodGroupTypes;
}

GoodGroupType Transporter::goodGroupType() const {
    return TransporterTypes::getGroupType(type());
}

const std::vector<RouteStop>& Transporter::stops() const {
    static const std::vector<RouteStop> NONE;
    return mRecord.stops ? *mRecord.stops : NONE;
}

double Transporter::startTime() const {
    return mRecord.startTime - Utils::secondsSince(mRecord.timestamp);
}

double Transporter::arrivalTime() const {
    return mRecord.arrivalTime - Utils::secondsSince(mRecord.timestamp);
}

int Transporter::capacity() const {
    return bounded(roundHalfUp(getAttrib(Attribute::CAPACITY)), LOAD_BOUND);
}

int Transporter::getUsedContainersByType(GoodType good) const {
    const auto found = mRecord.containers.find(good);
    return found == mRecord.containers.end() ? 0 : found->second;
}

bool Transporter::needsRepair() const {
    return condition() <= BEST_REPAIRABLE_CONDITION;
}

double Transporter::getBaseAttrib(Attribute attribute) const {
    return constData().base(attribute);
}

double Transporter::getResearchBonus(Attribute attribute) const {
    if (!mRecord.upgrades) {
        return TransporterTypes::getResearchBonus(type(), attribute);
    }
    double bonus = 0;
    for (const int index : *mRecord.upgrades) {
        const TransporterUpgrade* upgrade = TransporterTypes::getTransporterUpgrade(type(), index);
        bonus += upgrade && upgrade->attribute == attribute ? upgrade->mod.add : 0;
    }
    return bonus;
}

Modifier Transporter::getPluginMod(Attribute attribute) const {
    const Item* item = hasFreeSlot() ? nullptr : InventoryManager::instance().getItem(slots().front());
    const auto* plugin = dynamic_cast<const TransporterItem*>(item);
    return plugin ? plugin->modifierOf(attribute) : Modifier{};
}

double Transporter::getAttrib(Attribute attribute) const {
    const Modifier plugin = getPluginMod(attribute);
    return (getBaseAttrib(attribute) + getResearchBonus(attribute)) * (1 + plugin.factor) + plugin.add;
}

double Transporter::speed() const {
    return getAttrib(Attribute::SPEED) * (boost() ? transporterSetting("boostFactor") : 1) * condition() * PER_PERCENT;
}

int Transporter::baseCosts() const {
    return constData().baseCosts;
}

int Transporter::costs() const {
    return TransporterTypes::getCosts(type());
}

int Transporter::sellPrice() const {
    return toInt(costs() * transporterSetting("sellPriceFactor"));
}

void Transporter::setView(TransporterView* view) {
    mView = view;
    mPlayerTransporter = !view || view->id() == ProfileManager::instance().id();
}

Transporter& Transporter::neighbour(int step) {
    const int index = mView ? mView->transporters().indexOf(this) : -1;
    if (index < 0) {
        return *this;
    }
    const int count = mView->numTransporter();
    return *mView->transporters()[(index + step + count) % count];
}

void Transporter::onDispose() {
    mEffects.release();
    mMotion.leaveTrack(*this);
    leaveWaitingList();
    WorldEntity::onDispose();
    mView = nullptr;
}

} // namespace quellan
