/*
 * Shows where a chosen good is made or needed, by putting markers and a ring on a layer of the
 * root screen. The good, the side and the two filters are plain fields; changes to them end in
 * refresh() or refreshMarkers(), which build the markers anew from the entities. refresh() does
 * nothing before the layout has loaded, and onLoadComplete() calls it again, so the fields may be
 * set at any time before.
 */
#include "screens/radar/RadarMap.h"

#include "game/utils/GoodUtils.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/Location.h"
#include "screens/Root.h"
#include "screens/radar/CircleRenderer.h"
#include "screens/radar/MiniMap.h"
#include "screens/radar/RadarObject.h"
#include "screens/tools/GoodSelector.h"
#include "system/UI/XCheckButton.h"

namespace quellan {

namespace {

/// To the left of the panel and its tabs.
constexpr double GOOD_SELECTOR_X = -800;

} // namespace

void RadarMap::setUp() {
    VeskScreen::setUp();
    disableTransitions();
    load("RadarMap.xml");
    onClick("uiBtSelectGood", &RadarMap::openGoodSelector);
    onClick("uiBtSwitch", &RadarMap::switchSides);
    onClick("uiBtClose", [this] { setGoodType(NO_GOOD); });
}

void RadarMap::onLoadComplete() {
    VeskScreen::onLoadComplete();
    // Has to be found before refresh(), which uses the layer without testing it.
    mLayer = Root::instance().find("uiRadarContainer");
    findSafe("uiMapContainer").addChild(make<MiniMap>());
    refresh();
}

// Markers and ring do not hang on this panel, so they would stay on the root screen if they were
// not removed here. The layer may already be gone by then.
void RadarMap::onDispose() {
    killArray(mMarkers);
    if (mLayer) {
        mLayer->releaseRenderer();
    }
    VeskScreen::onDispose();
}

// The filters and the side are stored first, because setGoodType() already redraws with them.
void RadarMap::setTo(GoodType good, bool builtOnly, bool connectedOnly, bool output) {
    mBuiltOnly = builtOnly;
    mConnectedOnly = connectedOnly;
    mShowOut = output;
    setGoodType(good);
}

void RadarMap::setGoodType(GoodType good) {
    mGoodType = good;
    refresh();
}

void RadarMap::switchSides() {
    mShowOut = !mShowOut;
    // Called here as well, since refresh() reaches showSide() only when a good is chosen.
    showSide();
    refresh();
}

void RadarMap::showSide() {
    setText("uiTxtGoodTyp", mShowOut ? "SID_OUTPUT_GOODS" : "SID_INPUT_GOODS");
    setImage("uiBtSwitch", mShowOut ? "bt_inout_switch_out" : "bt_inout_switch_in");
}

void RadarMap::onCheckChange(XCheckButton& check) {
    (check.name() == "uiChkBuilt" ? mBuiltOnly : mConnectedOnly) = check.value();
    // The check box already shows its new value, so only the markers need renewing.
    refreshMarkers();
}

void RadarMap::openGoodSelector() {
    GoodSelector* selector = addChild(make<GoodSelector>());
    selector->setX(GOOD_SELECTOR_X);
    registerXEventListener(selector, GoodSelector::SELECT,
                           [this](XEvent& event) { setGoodType(GoodType{event.data.toInt()}); });
}

void RadarMap::refresh() {
    if (!screenLoaded()) {
        return;
    }
    showGood();
    if (!hasGood()) {
        mLayer->releaseRenderer();
    } else if (!mLayer->renderer()) {
        mLayer->setRenderer(make<CircleRenderer>());
    }
    findSafe("uiImgRadar").setVisible("uiBtClose", hasGood());
    setCheck("uiChkBuilt", mBuiltOnly);
    setCheck("uiChkConnected", mConnectedOnly);
    refreshMarkers();
}

void RadarMap::showGood() {
    XDisplayObject& button = findSafe("uiBtSelectGood");
    XDisplayObject& backing = button.findSafe("uiImgBg");
    backing.applyTemplate(mShowOut ? "tOutputGood" : "tInputGood");
    backing.setGreen(hasGood() ? GoodUtils::getGoodColor(mGoodType) : GoodUtils::COLOR_ALL);
    button.setImage("uiImgIcon", hasGood() ? GoodUtils::getIcon(mGoodType) : "good_mystery");
    button.setAnimation("uiImgIcon", hasGood() ? "" : "wobble");
    if (hasGood()) {
        setText("uiTxtGood", GoodUtils::getName(mGoodType));
        showSide();
    }
}

// The side picks which test applies, and each filter counts only while it is switched on. With
// mBuiltOnly a location of level 0 is left out; without it the same location passes if the rest
// holds.
bool RadarMap::matches(const Location& location) const {
    return (mShowOut ? location.isOutputGood(mGoodType) : location.isInputGood(mGoodType)) && location.phaseOk() &&
           (!mBuiltOnly || location.level() > 0) && (!mConnectedOnly || location.isAccessible());
}

void RadarMap::refreshMarkers() {
    // The old markers go first, so that clearing the good or narrowing a filter leaves none
    // behind.
    killArray(mMarkers);
    if (!hasGood()) {
        return;
    }
    for (WorldEntity* entity : EntityManager::instance().entities()) {
        if (auto* location = as<Location>(entity); location && matches(*location)) {
            // The panel is passed as the library for the marker's template, while the layer
            // becomes its parent.
            mMarkers.emplace_back(mLayer->addChild(make<RadarObject>(this, location, mGoodType)));
        }
    }
}

} // namespace quellan
