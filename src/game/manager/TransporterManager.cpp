#include "game/manager/TransporterManager.h"

#include <algorithm>

#include "game/Notices.h"
#include "game/data/TransporterView.h"
#include "game/manager/ServerEventManager.h"
#include "game/profile/BonusManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/entities/Transporter.h"
#include "support/Log.h"
#include "system/locale/Loca.h"
#include "system/network/CopyKeeper.h"
#include "system/network/NetRequest.h"

namespace quellan {

void TransporterManager::setUp() {
    createView(ProfileManager::instance().id());
    ServerEventManager& events = ServerEventManager::instance();
    registerXEventListener(events, ServerEventManager::TRANSPORTER_EVENT, &TransporterManager::onTransporterEvent);
    CopyKeeper::instance().keep(Copies::FLEET, {this, &TransporterManager::updateAll});
}

TransporterView& TransporterManager::createView(int playerId) {
    if (TransporterView* existing = getView(playerId)) {
        return *existing;
    }
    const auto view = make<TransporterView>(playerId);
    if (playerId == ProfileManager::instance().id()) {
        mView = view;
    }
    mViews.add(view);
    dispatchSimpleXEvent(VIEW_ADDED, view.get());
    return *view;
}

void TransporterManager::removeView(int playerId) {
    if (TransporterView* view = getView(playerId); view && !mView.refersTo(view)) {
        mViews.remove(view);
        dispatchSimpleXEvent(VIEW_REMOVED, view);
        view->dispose();
    }
}

TransporterView* TransporterManager::getView(int playerId) const {
    const auto found = std::ranges::find(mViews, playerId, &TransporterView::id);
    return found == mViews.end() ? nullptr : found->get();
}

TransporterView* TransporterManager::ownView() const {
    return getView(ProfileManager::instance().id());
}

void TransporterManager::updateAll() {
    mViews.forEach([](TransporterView& view) { view.updateAll(); });
}

Transporter* TransporterManager::getTransporter(int id) const {
    for (const TransporterView* view : mViews) {
        if (Transporter* transporter = view->getTransporter(id)) {
            return transporter;
        }
    }
    return nullptr;
}

int TransporterManager::getTransporterAmount(int type) const {
    return mView ? static_cast<int>(std::ranges::count(mView->transporters(), type, &Transporter::type)) : 0;
}

int TransporterManager::transporterLimit() {
    return BonusManager::instance().transporterLimit();
}

bool TransporterManager::isOvercrowded() const {
    return mView->numNormalTransporter() > transporterLimit();
}

void TransporterManager::refuseForWantOfRoom() {
    Notices::refuse(Loca::translate("SID_TO_MANY_VEHICLES", {transporterLimit()}), "bt_round_transporter");
}

Ref<NetRequest> TransporterManager::buy(int type, int locationId, IRequestHandler* requestHandler,
                                        const Callback<Transporter&>& callback) {
    std::set<int> knownIds;
    for (const Transporter* transporter : createView(ProfileManager::instance().id()).transporters()) {
        knownIds.insert(transporter->id());
    }
    const auto onEnd = [this, callback, knownIds](NetRequest& request) {
        if (Transporter* bought = findBought(request, knownIds)) {
            mBoughtIds.insert(bought->id());
            Notices::toast(Loca::translate("SID_SI_TRANSPORTER_BOUGHT", {bought->typeName(), bought->costs()}),
                           "bt_round_shopping");
            callback(*bought);
        } else if (request.error() == Errors::ATTRIBUTE_VALUE_LIMIT) {
            refuseForWantOfRoom();
        } else if (!request.succeeded()) {
            Notices::requestFailed(request);
        }
    };
    return call("player/buy/transporter", {{"confType", type}, {"locationId", locationId}}, onEnd, onEnd, {},
                requestHandler);
}

Transporter* TransporterManager::findBought(const NetRequest& request, const std::set<int>& knownIds) {
    TransporterView& fleet = createView(ProfileManager::instance().id());
    if (request.succeeded()) {
        // With both ends of its leg at the place of purchase, the new transporter parks there.
        const Value& locationId = request.params()["locationId"];
        Value record = request.data();
        return fleet.createTransporter(record.set("from", locationId).set("to", locationId));
    }
    // If only the answer was lost, the fleet has it by now, beside those of other purchases.
    const auto isIt = [&](const Transporter* transporter) {
        return request.isUncertain() && !knownIds.contains(transporter->id()) &&
               !mBoughtIds.contains(transporter->id()) && transporter->type() == request.params()["confType"].toInt();
    };
    const auto found = std::ranges::find_if(fleet.transporters(), isIt);
    return found == fleet.transporters().end() ? nullptr : found->get();
}

void TransporterManager::onTransporterEvent(XEvent& event) {
    const int id = event.data["id"].toInt();
    if (Transporter* transporter = getTransporter(id)) {
        transporter->applyData(event.data);
        if (CopyKeeper::instance().hasLatelyChanged(Copies::FLEET)) {
            transporter->updateData();
        }
    } else {
        // No fault of anyone's: an event can overtake a purchase, or follow a sale.
        logInfo("Skipping an event of the unknown transporter {}", id);
    }
}

void TransporterManager::onDispose() {
    mViews.forEach([](TransporterView& view) { view.dispose(); });
    mViews.clear();
    forgetTypes();
    XEventDispatcher::onDispose();
}

} // namespace quellan
