/*
 * Shows the time to the next research point and announces finished techs, beneath the markers that
 * the nodes add to its layer. Events drive it after loading: a profile update starts a new
 * countdown, and a countdown that ends asks for fresh profile and research data.
 */
#include "screens/research/ResearchScreen.h"

#include <string>

#include "game/data/TransporterTypes.h"
#include "game/profile/ProfileManager.h"
#include "game/research/ResearchView.h"
#include "screens/ShortInfo.h"
#include "screens/research/ResearchCenter.h"
#include "system/clock/Countdown.h"

namespace quellan {

ResearchScreen::ResearchScreen(ResearchView* view) : VeskScreen({.closeable = false}), mResearch(view) {}

void ResearchScreen::setUp() {
    VeskScreen::setUp();
    trackPageView();
    disableTransitions();
    mNodeContainer = addElement(*templateLayout("tGroup"));
    mNodeContainer->setInScene(true);
    // ResearchRenderer uses this marker right after making the screen, so it is made here and not
    // after the layout has loaded. The 0 holds until showEra sets the era.
    mRootMarker = mNodeContainer->addChild(make<ResearchCenter>(0));
    load("Research.xml");
}

void ResearchScreen::onLoadComplete() {
    VeskScreen::onLoadComplete();
    registerXEventListener(ProfileManager::instance(), ProfileManager::UPDATE_EVENT, &ResearchScreen::restartCountdown);
    registerXEventListener(mResearch, ResearchView::RESEARCH_COMPLETE, &ResearchScreen::onResearchComplete);
    // The next point is already due, so the data is out of date and is fetched at once.
    if (mResearch->nextRP() <= 0) {
        refresh();
    }
    restartCountdown();
}

void ResearchScreen::restartCountdown() {
    // The old countdown goes first; otherwise it could still finish and cause a second refresh.
    kill(mCountdown);
    mCountdown = registerObject(make<Countdown>(mResearch->nextRP(), true, findText("uiNextResearchCountdown")));
    registerXEventListener(mCountdown, Countdown::TICK_FINISHED_EVENT, &ResearchScreen::refresh);
}

void ResearchScreen::refresh() {
    ProfileManager::instance().updateData();
    mResearch->updateData();
}

void ResearchScreen::onResearchComplete(XEvent& event) {
    const Tech& tech = *event.subjectAs<Tech>();
    // A tech that unlocks a transporter has no name of its own.
    const std::string name =
        tech.transporter() != 0 ? TransporterTypes::getTypeName(tech.transporter()) : tech.techName();
    ShortInfo::info(translate("SID_SI_RESEARCH_COMPLETE", {name}), tech.icon());
}

} // namespace quellan
