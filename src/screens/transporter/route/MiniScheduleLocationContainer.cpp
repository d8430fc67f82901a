#include "screens/transporter/route/MiniScheduleLocationContainer.h"

#include <utility>

#include "game/world/WorldScene.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/Factory.h"
#include "screens/location/EconomyDisplay.h"
#include "system/config/ConfigManager.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

constexpr double DEFAULT_DISTANCE_FACTOR = 0.1;
constexpr double UNAVAILABLE_ALPHA = 0.7;

double toKilometres(int trackCosts) {
    return trackCosts * ConfigManager::data("config")["distanceFactor"].toNumber(DEFAULT_DISTANCE_FACTOR);
}

} // namespace

void MiniScheduleLocationContainer::setUp() {
    PooledRow::setUp();
    setName("uiLocationContainer");
    onClick("uiBtLocation", [this] {
        setSelected(true);
        dispatchSimpleXEvent(SELECTION_EVENT);
    });
    onClick("uiBtShowLocation", [this] {
        if (mLocation) {
            WorldScene::get().setCameraTarget(mLocation->id());
        }
    });
}

void MiniScheduleLocationContainer::setContainerData(Location& location, int distance, GoodType good) {
    mLocation = &location;
    mDistance = distance;
    mGood = good;
    registerXEventListener(location, WorldEntity::DATA_UPDATE, &MiniScheduleLocationContainer::updateDisplay);
    registerXEventListener(TrackManager::instance(), TrackManager::NEW_LOCATION_EVENT,
                           &MiniScheduleLocationContainer::updateDisplay);
    setSelected(false);
    updateDisplay();
}

void MiniScheduleLocationContainer::recycle() {
    releaseXEventListeners(std::exchange(mLocation, nullptr));
    releaseXEventListeners(TrackManager::existing());
    PooledRow::recycle();
}

bool MiniScheduleLocationContainer::available() const {
    return mLocation && mLocation->isAccessible() && mLocation->level() > 0;
}

void MiniScheduleLocationContainer::setSelected(bool selected) {
    mSelected = selected;
    showCheckMark(findSafe("uiImgSelectLocation"), selected);
    setVisible("uiImgChosen", selected);
}

void MiniScheduleLocationContainer::updateDisplay() {
    if (!mLocation) {
        return;
    }
    const Location& location = *mLocation;
    applyTemplate(location.isAccessible() ? "tNormalColor" : "tGray");
    setAlpha(available() ? 1 : UNAVAILABLE_ALPHA);
    setText("uiTxtTyp", location.typeName());
    setText("uiTxtName", location.name());

    const Colony* colony = as<Factory>(mLocation) ? Colony::find(location.colonyId()) : nullptr;
    setText("uiTxtDistance", Loca::distance(toKilometres(mDistance), 1) + (colony ? " " + colony->name() : ""));
    setVisible("uiLocData", location.level() != 0);
    setVisible("uiTxtNotBuild", location.level() == 0);
    setText("uiTxtLevel", levelText(location.level()));
    setText("uiTxtInfo", location.isOutputGood(mGood) ? waitText(location) : Loca::currency(location.getPrice(mGood)));
}

} // namespace quellan
