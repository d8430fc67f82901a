#include "game/research/ResearchView.h"

#include <algorithm>

#include "game/Notices.h"
#include "game/profile/ProfileManager.h"
#include "game/research/ResearchManager.h"
#include "game/tutorial/TutorialManager.h"
#include "support/Bounds.h"
#include "support/Log.h"
#include "system/network/NetRequest.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

/// The server has no error code of its own for this.
constexpr int NO_RESEARCH_POINTS = 1;

} // namespace

void ResearchView::setUp() {
    for (const auto& [id, record] : ResearchManager::instance().data()) {
        mTechs.push_back(registerObject(make<Tech>(record, this)));
    }
    for (const Ref<Tech>& tech : mTechs) {
        for (const int nextId : tech->techData()["next"].toInts()) {
            if (Tech* next = getTech(nextId)) {
                tech->addNext(*next);
            }
        }
    }
}

Tech* ResearchView::getTech(int techId) const {
    const auto found = std::ranges::partition_point(mTechs, [&](const Ref<Tech>& tech) { return tech->id() < techId; });
    return found != mTechs.end() && (*found)->id() == techId ? found->get() : nullptr;
}

bool ResearchView::isResearched(int techId) const {
    const Tech* tech = getTech(techId);
    return tech && tech->researched();
}

bool ResearchView::isTransporterResearched(int transporterType) const {
    return std::ranges::any_of(mTechs, [&](const Ref<Tech>& tech) {
        return tech->type() == Tech::TYPE_TRANSPORTER && tech->transporter() == transporterType && tech->researched();
    });
}

int ResearchView::nextRP() const {
    return toInt(mNextResearchPoint - Utils::secondsSince(mTimeStamp));
}

void ResearchView::updateData() {
    const bool own = mPlayerId == ProfileManager::instance().id();
    call(own ? "player/techs" : "player/techsById", {{"id", mPlayerId}},
         [this](NetRequest& request) { applyData(request.data()); });
}

void ResearchView::applyData(const Value& data) {
    mTimeStamp = Utils::timer();
    mLastTechId = data["lastTechId"].toInt(mLastTechId);
    mNextResearchPoint = data["nextRP"].toInt(mNextResearchPoint);
    for (const Value& entry : (data.has("techs") ? data["techs"] : data).values()) {
        if (Tech* tech = getTech(entry["techId"].toInt(-1))) {
            tech->setPoints(readCount(entry["points"], tech->invested()));
        } else if (entry.isObject()) {
            logWarning("Unknown tech {}", entry["techId"].toInt());
        }
    }
    dispatchSimpleXEvent(RESEARCH_UPDATE);
}

void ResearchView::research(int techId, IRequestHandler* button) {
    call("player/research", {{"techId", techId}}, &ResearchView::onResearched, &ResearchView::onResearchFailed, {},
         button);
}

void ResearchView::onResearched(NetRequest& request) {
    applyData(request.data());
    mLastTechId = request.params()["techId"].toInt();
    TutorialManager::instance().solve(Tutorial::AVAILABLE_RESEARCH_POINTS);
}

void ResearchView::onResearchFailed(NetRequest& request) {
    if (request.errorCode() == NO_RESEARCH_POINTS) {
        Notices::refuse("SID_ERROR_NO_RESEARCH_POINTS");
    } else {
        Notices::requestFailed(request);
    }
}

} // namespace quellan
