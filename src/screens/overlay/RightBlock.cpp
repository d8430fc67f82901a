#include "screens/overlay/RightBlock.h"

#include <string>
#include <utility>

#include "game/data/TransporterView.h"
#include "game/habitat/HabitatManager.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/ProfileManager.h"
#include "game/profile/ProfileSettings.h"
#include "game/tutorial/TutorialManager.h"
#include "screens/radar/RadarMap.h"
#include "screens/transporter/TransporterList.h"
#include "screens/transporter/TransporterWatchList.h"
#include "screens/transporter/licenses/LicenseList.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

constexpr double BLOCK_WIDTH = 520;

} // namespace

RightBlock::RightBlock() : SideBlock(-BLOCK_WIDTH, "ui_closelist") {}

void RightBlock::setUp() {
    SideBlock::setUp();
    mWatchTransporterList = registerObject(make<TransporterWatchList>());
    load("RightBlock.xml");
    addTab(LIST_STATE_TRANSPORTER, "uiBtTransporterList", "ui_transporterlist", [] { return make<TransporterList>(); });
    addTab(LIST_STATE_LICENSE, "uiBtContainerList", "ui_containerlist", [] { return make<LicenseList>(); });
    addTab(LIST_STATE_MAP, "uiBtMap", "ui_minimaplist", [] { return make<RadarMap>(); });
    addTab(LIST_STATE_WATCH, "uiBtTransporterWatchList", "ui_transporterlist_watch",
           [this] { return mWatchTransporterList; });
}

void RightBlock::onLoadComplete() {
    setHost("uiRightBlockContent");
    SideBlock::onLoadComplete();

    TransporterManager& fleets = TransporterManager::instance();
    registerXEventListener(fleets, TransporterManager::VIEW_ADDED, &RightBlock::onViewAdded);
    registerXEventListener(fleets, TransporterManager::VIEW_REMOVED, &RightBlock::onViewRemoved);
    for (const EventType change : {TransporterView::NEW_TRANSPORTER, TransporterView::REMOVED_TRANSPORTER}) {
        registerXEventListener(fleets.ownView(), change, [this] { mFleetChanged = true; });
    }
    registerXEventListener(HabitatManager::instance().ownView(), HabitatView::UPDATE_EVENT,
                           &RightBlock::updateFreeSlots);
    registerXEventListener(TutorialManager::instance(), TutorialManager::TUTORIAL_SOLVED_EVENT,
                           &RightBlock::updateLicenseButton);
    updateLicenseButton();
    updateFreeSlots();
    updateWatchButton();
    if (ProfileManager::instance().getSetting(ProfileSettings::SHOW_TRANSPORTER_LIST, true).truthy()) {
        setListState(LIST_STATE_TRANSPORTER);
    }
}

RadarMap* RightBlock::radarMap() const {
    return as<RadarMap>(panel());
}

void RightBlock::update() {
    if (std::exchange(mFleetChanged, false)) {
        updateFreeSlots();
    }
    SideBlock::update();
}

void RightBlock::updateFreeSlots() {
    const TransporterView* fleet = TransporterManager::instance().ownView();
    const int free = TransporterManager::transporterLimit() - (fleet ? fleet->numNormalTransporter() : 0);
    setVisible("uiImgFreeTransporterSlots", free > 0);
    setText("uiTxtFreeTransporterSlots", Loca::number(free));
}

void RightBlock::updateWatchButton() {
    const int watched = TransporterManager::instance().numViews() - 1;
    enableOption(LIST_STATE_WATCH, watched > 0);
    setText("uiTxtTransporterViews", std::to_string(watched));
}

void RightBlock::updateLicenseButton() {
    enableOption(LIST_STATE_LICENSE, TutorialManager::instance().getTutorialCount(Tutorial::FREE_TRANSPORTER_SLOT) > 0);
}

void RightBlock::onViewAdded() {
    updateWatchButton();
    if (listState() != LIST_STATE_WATCH) {
        setListState(LIST_STATE_WATCH);
    }
}

void RightBlock::onViewRemoved() {
    updateWatchButton();
    if (listState() == LIST_STATE_WATCH && TransporterManager::instance().numViews() == 1) {
        setListState(LIST_STATE_NONE);
    }
}

} // namespace quellan
