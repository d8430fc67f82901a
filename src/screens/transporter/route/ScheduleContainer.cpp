#include "screens/transporter/route/ScheduleContainer.h"

#include <iterator>

#include "game/schedule/ScheduleEstimation.h"
#include "game/schedule/ScheduleManager.h"
#include "game/utils/GoodUtils.h"
#include "game/world/WorldScene.h"
#include "game/world/entities/Factory.h"
#include "game/world/entities/Transporter.h"
#include "screens/location/EconomyDisplay.h"
#include "screens/overlay/Gameoverlay.h"
#include "screens/overlay/RightBlock.h"
#include "screens/radar/RadarMap.h"
#include "support/TimeUnits.h"
#include "system/locale/Loca.h"

namespace quellan {

ScheduleContainer::ScheduleContainer(XLibrary* context, const ScheduleEntry& stop, int index)
    : XContainer(context, templateLayout("tScheduleContainer")), mStop(stop), mIndex(index) {}

void ScheduleContainer::setUp() {
    XContainer::setUp();
    setName("uiScheduleContainer");
    ScheduleManager& route = ScheduleManager::instance();
    if (const Transporter* first = route.transporters().front()) {
        setImage("uiImgParkIcon", first->icon());
    }
    mLocation = Location::find(mStop.locationId);
    if (mLocation) {
        registerXEventListener(mLocation, WorldEntity::DATA_UPDATE, [this] { updateDisplay(); });
        mLocation->updateData();
    }
    registerXEventListener(route, ScheduleManager::UPDATE_EVENT, &ScheduleContainer::showDeleteButton);
    onClick("uiBtShowLocation", [this] { WorldScene::get().setCameraTarget(mStop.locationId); });
    onClick("uiBtDeleteLocation", &ScheduleContainer::deleteStop);
    onClick("uiBtGoodLoad", &ScheduleContainer::showConsumersOnRadar);
    initDisplay(mStop);
    showDeleteButton();
}

void ScheduleContainer::initDisplay(const ScheduleEntry& stop) {
    mStop = stop;
    if (mLocation) {
        setText("uiTxtTyp", mLocation->typeName());
        setText("uiTxtName", mLocation->name());
    }
    setVisible("uiPark", !stop.loads() && !stop.unloads());
    setVisible("uiBtGoodLoad", stop.loads());
    setVisible("uiBtGoodUnload", stop.unloads());
    if (stop.loads()) {
        showGood(*this, stop.loadType, "uiImgLoadGood", "uiImgLoadIcon");
    }
    if (stop.unloads()) {
        showGood(*this, stop.unloadType, "uiImgUnloadGood", "uiImgUnloadIcon");
    }
    updateDisplay();
}

void ScheduleContainer::updateDisplay(const ScheduleEstimation* estimate) {
    const bool waits = mStop.loads() && as<Factory>(mLocation);
    setVisible("uiWait", waits);
    if (waits) {
        setText("uiTxtWait", waitText(*mLocation));
    }
    const Transporter* transporter = ScheduleManager::instance().transporter();
    if (mStop.unloads() && transporter && estimate && estimate->overall() > 0) {
        const double amount = transporter->capacity() * SECONDS_PER_HOUR / estimate->overall();
        setTooltip("uiGoodUnload", GoodUtils::getName(mStop.unloadType) + " " + Loca::amountPerHour(amount));
    }
}

void ScheduleContainer::showDeleteButton() {
    setVisible("uiBtDeleteLocation", mIndex + 1 == std::ssize(ScheduleManager::instance().schedule()));
}

void ScheduleContainer::deleteStop() {
    dispose();
    ScheduleManager::instance().deleteEntry();
}

void ScheduleContainer::showConsumersOnRadar() {
    RightBlock* block = Gameoverlay::existing() ? Gameoverlay::existing()->rightBlock() : nullptr;
    if (!block) {
        return;
    }
    if (block->listState() != RightBlock::LIST_STATE_MAP) {
        block->setListState(RightBlock::LIST_STATE_MAP);
    }
    if (RadarMap* radar = block->radarMap()) {
        radar->setTo(mStop.loadType, /*builtOnly=*/true, /*connectedOnly=*/true, /*output=*/false);
    }
}

} // namespace quellan
