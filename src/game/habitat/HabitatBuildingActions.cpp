// What the player can do with a building, and what the server's answers bring about.

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>

#include "game/Notices.h"
#include "game/habitat/HabitatBuilding.h"
#include "game/habitat/HabitatView.h"
#include "game/tutorial/TutorialManager.h"
#include "system/config/ConfigManager.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"

namespace quellan {
namespace {

constexpr std::string_view CLOCK_ICON = "bt_round_clock";

std::string collectedText(BuildingType type, double amount) {
    switch (type) {
        case BuildingType::POWERHOUSE:
        case BuildingType::SOLARSYSTEM:
            return Loca::currency(amount);
        case BuildingType::REFINERY:
            return Loca::number(amount) + " " + Loca::translate("SID_POINTS");
        default:
            return {};
    }
}

/// The one that the construction solves, if any.
std::optional<Tutorial> tutorialOfConstruction(BuildingType type, bool isNew) {
    switch (type) {
        case BuildingType::CONSTRUCTIONYARD:
            return isNew ? std::optional(Tutorial::BUILD_YARD) : std::nullopt;
        case BuildingType::REFINERY:
            return isNew ? std::optional(Tutorial::BUILD_REFINERY) : std::nullopt;
        case BuildingType::STORAGE:
            return isNew ? std::nullopt : std::optional(Tutorial::UPGRADE_HANGAR);
        case BuildingType::BANK:
            return isNew ? std::nullopt : std::optional(Tutorial::UPGRADE_BANK);
        case BuildingType::COM:
            return isNew ? std::nullopt : std::optional(Tutorial::UPGRADE_COM_CENTER);
        default:
            return std::nullopt;
    }
}

/// False, and the request has failed, unless the record is that of the building that asked.
bool acceptRecord(NetRequest& request, const Value& record, BuildingType type) {
    if (BuildingType{record["confType"].toInt()} != type) {
        request.rejectAnswer();
        Notices::requestFailed(request);
    }
    return request.succeeded();
}

} // namespace

RequestCallback HabitatBuilding::defaultFailureCallback() {
    return {this, [this](NetRequest& request) {
                Notices::requestFailed(request);
                mView->updateData(); // Somebody else may have collected first.
            }};
}

void HabitatBuilding::upgrade(IRequestHandler* handler) {
    if (maxed()) {
        Notices::toast("SID_ERROR_BULIDING_LEVEL");
    } else if (mLevel == 0) {
        call("building/create", params().set("hotspot", mHotspotId), &HabitatBuilding::onUpgradeStarted,
             &HabitatBuilding::onUpgradeFailed, {}, handler);
    } else {
        call("building/upgrade", params(), &HabitatBuilding::onUpgradeStarted, &HabitatBuilding::onUpgradeFailed, {},
             handler);
    }
}

void HabitatBuilding::onUpgradeStarted(NetRequest& request) {
    if (acceptRecord(request, request.data(), mType)) {
        announceConstruction();
        applyData(request.data());
        dispatchSimpleXEvent(START_CONSTRUCTION_EVENT);
    }
}

void HabitatBuilding::onUpgradeFailed(NetRequest& request) {
    if (request.isUncertain() && underConstruction()) {
        announceConstruction(); // Only the answer was lost.
        dispatchSimpleXEvent(START_CONSTRUCTION_EVENT);
    } else {
        defaultFailureCallback()(request);
    }
}

void HabitatBuilding::announceConstruction() {
    if (const auto tutorial = tutorialOfConstruction(mType, mLevel == 0)) {
        TutorialManager::instance().solve(*tutorial);
    }
    Notices::toast(Loca::translate("SID_SI_BUILDING_UPGRADE", {name(), mLevel + 1}));
}

void HabitatBuilding::finishInstant(IRequestHandler* handler) {
    const auto send = [this, button = Weak<IRequestHandler>(handler)] {
        call("building/upgrade/quicken", params(), &HabitatBuilding::onRecord, {}, {}, button);
    };
    Notices::askPremium(canFinishInstantly() ? MTX::INSTANT_BUILD : MTX::HALF_BUILD_TIME, mtxInstantFinishCosts(),
                        {this, send});
}

void HabitatBuilding::destroy(IRequestHandler* handler) {
    const auto send = [this, button = Weak<IRequestHandler>(handler)] {
        call("building/destroy", params(), &HabitatBuilding::onRecord, {}, {}, button);
    };
    Notices::askOk("SID_DESTROY_BUILDING_TITLE", "SID_DESTROY_BUILDING_MESSAGE", {}, {this, send});
}

void HabitatBuilding::onRecord(NetRequest& request) {
    if (acceptRecord(request, request.data(), mType)) {
        applyData(request.data());
    }
}

void HabitatBuilding::cancel(IRequestHandler* handler) {
    call("building/upgrade/cancel", params(), &HabitatBuilding::onCancelled, {}, {}, handler);
}

void HabitatBuilding::onCancelled(NetRequest& request) {
    if (acceptRecord(request, request.data(), mType)) {
        Notices::toast("SID_SI_BUILDING_UPGRADE_CANCELED", CLOCK_ICON);
        applyData(request.data());
    }
}

void HabitatBuilding::collect(IRequestHandler* handler) {
    sendCollect("building/production/collect", handler);
}

void HabitatBuilding::collectInstant(IRequestHandler* handler) {
    const auto send = [this, button = Weak<IRequestHandler>(handler)] {
        sendCollect("building/production/finish", button);
    };
    Notices::askPremium(MTX::INSTANT_COLLECT, ConfigManager::settings()["misc"]["tritiumProductionCollect"].toInt(),
                        {this, send});
}

void HabitatBuilding::sendCollect(std::string_view path, IRequestHandler* handler) {
    call(path, {{"playerId", mPlayerId}, {"buildingType", mType}}, &HabitatBuilding::onCollected, {}, {}, handler);
}

void HabitatBuilding::onCollected(NetRequest& request) {
    if (const Value record = request.data()["building"]; acceptRecord(request, record, mType)) {
        TutorialManager::instance().solve(Tutorial::COLLECT_PRODUCTION);
        const std::string amount = collectedText(mType, request.data()["collected"]["value"].toNumber(0));
        Notices::toast(Loca::translate("SID_SI_PRODUCTION_COLLECTED", {name(), amount}), CLOCK_ICON);
        applyData(record);
    }
}

void HabitatBuilding::changeIntervall(int intervalId, const RequestCallback& onAnswer) {
    const auto finish = [this, onAnswer](NetRequest& request) {
        request.succeeded() ? onIntervalChanged(request) : Notices::requestFailed(request);
        onAnswer(request);
    };
    call("building/production/change", params().set("id", intervalId), finish, finish);
}

void HabitatBuilding::onIntervalChanged(NetRequest& request) {
    if (acceptRecord(request, request.data(), mType)) {
        TutorialManager::instance().solve(Tutorial::CHANGE_PRODUCTION_INTERVALL);
        const auto offered = productionList();
        const auto chosen = std::ranges::find(offered, request.params()["id"].toInt(), &Production::id);
        const std::string time = Loca::time(chosen == offered.end() ? 0 : chosen->time);
        Notices::toast(Loca::translate("SID_SI_NEW_PRODUCTION_INTERVALL", {name(), time}), CLOCK_ICON);
        applyData(request.data());
    }
}

} // namespace quellan
