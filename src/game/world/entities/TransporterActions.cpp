// The transporter's requests, and what follows from their answers.
#include <algorithm>
#include <optional>
#include <string_view>
#include <utility>

#include "game/Notices.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/entities/Transporter.h"
#include "system/basic/UncaughtErrors.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"

namespace quellan {
namespace {

/// After a question that brought no next leg, so that an overdue transporter does not ask in every frame.
constexpr double INFO_RETRY_DELAY_MS = 5000;

constexpr std::string_view REPAIR_ICON = "bt_round_wrench";

} // namespace

void Transporter::repair(IRequestHandler* requestHandler, bool quiet) {
    if (!needsRepair()) {
        Notices::refuse("SID_SI_TRANSPORTER_DOESNT_NEED_REPAIR", REPAIR_ICON);
        return;
    }
    const auto onRepaired = [this, quiet](NetRequest& request) {
        applyData(request.data());
        if (!quiet) {
            Notices::toast("SID_SI_TRANSPORTER_REPAIRED", REPAIR_ICON);
        }
        TutorialManager::instance().solve(Tutorial::BAD_CONDITION, false);
    };
    call("transporter/repair", {{"id", id()}}, onRepaired, Notices::failureToast(), {}, requestHandler);
}

void Transporter::toggleBoost(IRequestHandler* requestHandler, bool quiet) {
    const auto onToggled = [this, quiet](NetRequest& request) {
        applyData(request.data());
        if (!quiet) {
            Notices::toast(boost() ? "SID_SI_TRANSPORTER_BOOST_ACTIVATED" : "SID_SI_TRANSPORTER_BOOST_DEACTIVATED",
                           "bt_round_overclock");
        }
    };
    call("transporter/boost", {{"id", id()}}, onToggled, Notices::failureToast(), {}, requestHandler);
}

void Transporter::sell(const Callback<>& callback, const Callback<>& onRefused) {
    const auto onSold = [this, callback] {
        Notices::toast(Loca::translate("SID_SI_TRANSPORTER_SOLD", {name(), sellPrice()}), "bt_round_shopping");
        guarded(callback);
        dispose();
    };
    const auto onFailure = [this, onSold, onRefused](NetRequest& sale) {
        if (!sale.isUncertain()) {
            Notices::requestFailed(sale);
            return onRefused();
        }
        const auto onKept = [onRefused] {
            Notices::refuse("SID_ERROR_SERVICE_NOT_FOUND");
            onRefused();
        };
        // The server knows a sold one no more.
        const auto onNoDetails = [onSold, onKept](NetRequest& details) {
            details.error() == Errors::ENTITY_NOT_FOUND ? onSold() : onKept();
        };
        call("transporter/details", {{"id", id()}}, onKept, onNoDetails);
    };
    call("player/sell/transporter", {{"id", id()}}, onSold, onFailure);
}

void Transporter::rename(std::string_view name, IRequestHandler* requestHandler) {
    const auto onRenamed = [this](NetRequest& request) {
        Notices::toast(Loca::translate("SID_SI_TRANSPORTER_RENAMED", {request.params()["name"]}));
        applyData(request.data());
    };
    call("transporter/rename", {{"id", id()}, {"name", name}}, onRenamed, Notices::failureToast(), {}, requestHandler);
}

void Transporter::send(int origin, int destination, GoodType good, const Callback<>& onDeparture) {
    sendSchedule(Value::array({{{"locationId", origin}, {"load", good}, {"unload", nullptr}},
                               {{"locationId", destination}, {"load", nullptr}, {"unload", good}}}),
                 onDeparture);
}

void Transporter::sendSchedule(const Value& stops, const Callback<>& onDeparture) {
    const auto onSent = [this, onDeparture](NetRequest& request) {
        announceDeparture();
        onRouteSent(request);
        onDeparture();
    };
    call("route/send", {{"transporterId", id()}, {"stops", stops}}, onSent, Notices::failureToast());
}

void Transporter::refreshSchedule() {
    if (stops().size() > 1) {
        call("route/send", {{"transporterId", id()}, {"stops", ScheduleEntry::writeWorkingStops(stops())}},
             &Transporter::onRouteSent);
    }
}

void Transporter::announceDeparture() {
    Notices::toast("SID_SI_TRANSPORTER_SEND", "bt_round_schedule", "transport");
}

void Transporter::onRouteSent(NetRequest& request) {
    applyNewRoute(request.data());
    dispatchSimpleXEvent(ROUTE_UPDATE);
}

void Transporter::applyNewRoute(const Value& answer) {
    setRawStops(std::nullopt); // The answer for one that parks now may have none.
    applyData(answer);
    updateDetails();
}

void Transporter::updateData() {
    if (!std::exchange(mUpdateDataLocked, true)) {
        // In a step of its own: it is no part of what has brought it about, whose end a button may wait for.
        addDelay(0, [this] { call("transporter/info", {{"id", id()}}, &Transporter::onLeg, &Transporter::onLeg); });
    }
}

void Transporter::onLeg(NetRequest& request) {
    if (request.hasData()) {
        applyData(request.data());
    }
    mUpdateDataLocked = hasLegToEnd() && arrivalTime() <= 0;
    if (mUpdateDataLocked) {
        addDelay(INFO_RETRY_DELAY_MS, [this] { mUpdateDataLocked = false; });
    }
}

void Transporter::updateDetails(const Callback<>& callback) {
    call("transporter/details", {{"id", id()}}, [this, callback](NetRequest& request) {
        applyData(request.data());
        callback();
    });
}

void Transporter::useItem(int fromSlot, int targetSlot) {
    const auto onUsed = [this](NetRequest& request) {
        onItemMoved(request, "SID_SI_TRANSPORTER_ITEM_USED");
        TutorialManager::instance().solve(Tutorial::UNUSED_TRANSPORTER_ITEM);
    };
    call("transporter/item", {{"id", id()}, {"fromSlot", fromSlot}, {"targetSlot", targetSlot}}, onUsed,
         Notices::failureToast());
}

void Transporter::removeItem(int fromSlot, IRequestHandler* button) {
    const auto onRemoved = [this](NetRequest& request) { onItemMoved(request, "SID_SI_TRANSPORTER_ITEM_REMOVED"); };
    call("transporter/item/unequip", {{"id", id()}, {"fromSlot", fromSlot}}, onRemoved, Notices::failureToast(), {},
         button);
}

void Transporter::onItemMoved(const NetRequest& request, std::string_view toast) {
    Notices::toast(toast, "bt_round_transporter");
    applyData(request.data());
    updateData();
    dispatchSimpleXEvent(ITEM_CHANGE_EVENT);
}

} // namespace quellan
