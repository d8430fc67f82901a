#include "game/data/TransporterView.h"

#include <algorithm>

#include "game/profile/ProfileManager.h"
#include "game/research/ResearchManager.h"
#include "game/research/ResearchView.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/Transporter.h"
#include "support/Log.h"
#include "system/network/CopyKeeper.h"
#include "system/network/NetRequest.h"

namespace quellan {

void TransporterView::setUp() {
    CopyKeeper::instance().follow([this] { updateAll(); });
    registerXEventListener(ResearchManager::instance().getView(mPlayerID), ResearchView::RESEARCH_COMPLETE,
                           &TransporterView::updateAll);
}

void TransporterView::updateAll() {
    killArray(mQuestionsAboutOthers); // They would pile up while the server leaves them unanswered.
    for (const char* path : {"transporter/player/details", "transporter/player/info"}) {
        const Ref<NetRequest> question = call(path, {{"playerId", mPlayerID}}, &TransporterView::onFleetData);
        if (mPlayerID != ProfileManager::instance().id()) {
            question->setAboutOthers();
            question->keepAsking();
            mQuestionsAboutOthers.emplace_back(question);
        }
    }
}

void TransporterView::onFleetData(NetRequest& request) {
    for (const Value& record : request.data().items()) {
        if (!valid()) {
            return;
        }
        createTransporter(record);
    }
    mReady = true;
}

Transporter* TransporterView::createTransporter(const Value& data) {
    if (!data["id"].isSet()) {
        logWarning("Skipping a transporter record without an id");
        return nullptr;
    }
    if (!TransporterRecord::check(data)) {
        return nullptr;
    }
    if (Transporter* known = getTransporter(data["id"].toInt())) {
        known->applyData(data);
        return known;
    }
    const auto transporter = make<Transporter>();
    transporter->applyData(data);
    EntityManager::instance().addEntity(transporter, false);
    addTransporter(*transporter);
    return transporter;
}

void TransporterView::addTransporter(Transporter& transporter) {
    if (mTransporters.contains(&transporter)) {
        return;
    }
    mTransporters.add(&transporter);
    mTransporterLookup[transporter.id()] = &transporter;
    transporter.setView(this);
    if (!transporter.playerTransporter()) {
        transporter.createMiniInfo();
    }
    registerXEventListener(transporter, WorldEntity::REMOVED, &TransporterView::onTransporterRemoved);
    dispatchSimpleXEvent(NEW_TRANSPORTER, &transporter);
}

void TransporterView::onTransporterRemoved(XEvent& event) {
    auto* transporter = event.targetAs<Transporter>();
    mTransporters.remove(transporter);
    mTransporterLookup.erase(transporter->id());
    dispatchSimpleXEvent(REMOVED_TRANSPORTER, transporter);
    releaseXEventListeners(transporter);
}

Transporter* TransporterView::getTransporter(int id) const {
    const auto found = mTransporterLookup.find(id);
    return found == mTransporterLookup.end() ? nullptr : found->second.get();
}

int TransporterView::numNormalTransporter() const {
    return static_cast<int>(std::ranges::count(mTransporters, false, &Transporter::isBonus));
}

Transporter* TransporterView::firstParkingTransporter() const {
    const auto found = std::ranges::find_if(mTransporters, &Transporter::parking);
    return found == mTransporters.end() ? nullptr : found->get();
}

int TransporterView::repairCosts() const {
    double costs = 0;
    for (const Transporter* transporter : mTransporters) {
        costs += transporter->needsRepair() ? transporter->repairCosts() : 0;
    }
    return toInt(costs);
}

double TransporterView::avgCondition() const {
    double sum = 0;
    for (const Transporter* transporter : mTransporters) {
        sum += transporter->condition();
    }
    return mTransporters.empty() ? 0 : sum / mTransporters.size();
}

double TransporterView::overallRevenue() const {
    double revenue = 0;
    for (const Transporter* transporter : mTransporters) {
        revenue += transporter->profitHour();
    }
    return revenue;
}

void TransporterView::repairAll(IRequestHandler* requestHandler) {
    int repairs = 0;
    mTransporters.forEach([&](Transporter& transporter) {
        if (transporter.needsRepair()) {
            transporter.repair(requestHandler, /*quiet=*/repairs++ > 0);
        }
    });
    if (repairs == 0 && !mTransporters.empty()) {
        mTransporters.front()->repair(); // Which tells that there is nothing to do.
    }
}

void TransporterView::tellAll() {
    mTransporters.forEach([](Transporter& transporter) { transporter.tell(); });
}

void TransporterView::update() {
    mTransporters.forEach([](Transporter& transporter) { transporter.update(); });
}

void TransporterView::onDispose() {
    mTransporters.forEach([](Transporter& transporter) { transporter.dispose(); });
    XEventDispatcher::onDispose();
}

} // namespace quellan
