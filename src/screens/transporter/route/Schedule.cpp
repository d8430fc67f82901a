#include "screens/transporter/route/Schedule.h"

#include <algorithm>
#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "game/Notices.h"
#include "game/data/TransporterTypes.h"
#include "game/manager/ContainerManager.h"
#include "game/schedule/ScheduleEstimation.h"
#include "game/schedule/ScheduleManager.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/Transporter.h"
#include "game/world/ground/TrackHighlight.h"
#include "screens/TextFitting.h"
#include "screens/transporter/route/ScheduleContainer.h"
#include "system/UI/XButton.h"
#include "system/UI/XList.h"
#include "system/UI/XUIManager.h"
#include "system/locale/Loca.h"
#include "system/network/CopyKeeper.h"
#include "system/sound/SoundManager.h"

namespace quellan {

namespace {

constexpr double BLOCK_GAP = 16;

ScheduleManager& route() {
    return ScheduleManager::instance();
}

/// It ends by unloading, or it only parks.
bool isComplete() {
    return route().schedule().size() > 1 ? route().currentLoadType() == ScheduleManager::NOT_LOADING
                                         : route().isBackToColony();
}

bool isDrivenBy(const Transporter& transporter) {
    std::vector<ScheduleEntry> driven = transporter.stops();
    std::erase_if(driven, [](const ScheduleEntry& stop) { return !stop.handlesGoods(); });
    return !driven.empty() && driven == route().schedule();
}

/// The grid over the map, in place of the chat block.
void showEditingBackdrop(bool shown) {
    if (XUIManager* ui = XUIManager::existing()) {
        ui->setVisible("uiScheduleBG", shown);
        ui->setVisible("uiGameoverlayCom", !shown);
    }
}

} // namespace

bool Schedule::isShown() {
    const Schedule* editor = openScreen<Schedule>();
    return route().active() && editor && !editor->arriving();
}

const SafeList<Ref<Transporter>>& Schedule::vecTransporter() {
    return route().transporters();
}

bool Schedule::checkMissingForFree() {
    const auto hasFreeLicences = [](const ContainerOrder& missing) {
        return missing.number > 0 && ContainerManager::instance().getFreeContainer(missing.goodType) > 0;
    };
    return route().missingContainerAmount() == 0 || std::ranges::any_of(route().missingContainer(), hasFreeLicences);
}

void Schedule::setUp() {
    // The editor that this one replaces must leave the editing running.
    if (Schedule* former = openScreen<Schedule>()) {
        former->mEditing = false;
    }
    VeskScreen::setUp();
    disableTransitions();
    registerXEventListener(route(), ScheduleManager::END_EVENT, &Schedule::onEditingEnded);
    load("Schedule.xml");
}

void Schedule::onArrival() {
    showEditingBackdrop(true);
    route().dispatchSimpleXEvent(ScheduleManager::UPDATE_EVENT); // for the markers
}

void Schedule::onLoadComplete() {
    VeskScreen::onLoadComplete();
    mStopList = findList("uiLocationEntries");
    mFleetList = findList("uiTransporterEntries");
    if (mEditing) {
        listen();
        beginRoute();
    }
}

void Schedule::listen() {
    registerXEventListener(route(), ScheduleManager::START_EVENT, &Schedule::beginRoute);
    registerXEventListener(route(), ScheduleManager::LOAD_EVENT, &Schedule::onStopChanged);
    registerXEventListener(route(), ScheduleManager::UNLOAD_EVENT, &Schedule::onStopChanged);
    // The model also sends this one for every change of the licences.
    registerXEventListener(route(), ScheduleManager::UPDATE_EVENT, &Schedule::updateScreen);
    registerXEventListener(route(), ScheduleManager::MULTI_TRANSPORTER_EVENT, &Schedule::onSelectionChanged);

    onClick("uiBtAcceptSchedule", &Schedule::accept);
    onClick("uiBtDeleteAll", &Schedule::deleteAll);
    onClick("uiBtBuyMissingContainer", &Schedule::buyMissing);
    onClick("uiBtMulti", &Schedule::toggleMulti);
    onClick("uiBtSelectAll", &Schedule::selectAll);
    onClick("uiBtScout", &Schedule::openScout);
}

void Schedule::beginRoute() {
    followFirst();
    mStopList->clearList(true);
    showHeader();
    route().tell();
}

void Schedule::followFirst() {
    kill(mEstimate);
    mEstimate = make<ScheduleEstimation>(vecTransporter().front(), route().liveSchedule());
    registerXEventListener(mEstimate, ScheduleEstimation::UPDATE_EVENT, &Schedule::onEstimate);
    showBestRevenue();
}

void Schedule::onEditingEnded() {
    mEditing = false;
    releaseXEventListeners(&route());
    close();
    dispose(); // In this frame, as the markers change.
}

void Schedule::onDispose() {
    kill(mEstimate);
    killArray(mHighlights);
    showEditingBackdrop(false);
    if (mFleetList) {
        mFleetList->recycleContainer();
    }
    if (ScheduleManager* model = ScheduleManager::existing(); mEditing && model && model->active()) {
        releaseXEventListeners(model);
        model->end();
    }
    VeskScreen::onDispose();
}

void Schedule::onStopChanged(ScheduleEvent& event) {
    const std::vector<ScheduleContainer*> rows = mStopList->rows<ScheduleContainer>();
    if (rows.size() == route().schedule().size()) {
        rows.back()->initDisplay(event.entry); // A load has joined the last stop.
        return;
    }
    XContainer* row = mStopList->addContainer(make<ScheduleContainer>(this, event.entry, mStopList->length()));
    updateScreen();
    row->center();
}

void Schedule::showHeader() {
    const Transporter* first = vecTransporter().front();
    setEnabled("uiBtScout", first != nullptr);
    if (first) {
        setImage("uiTransporterIcon", first->icon());
        XDisplayObject& info = findSafe("uiTransporterInfo");
        const auto showStat = [&](std::string_view box, const std::string& text) {
            info.findSafe(box).setText("uiTxtStat", text);
        };
        showShortened(info, "uiTxtName", first->name());
        showStat("uiImgSpeed", Loca::speed(first->speed() * TransporterTypes::speedFactor()));
        showStat("uiImgCapa", Loca::amount(first->capacity()));
        showStat("uiImgReli", Loca::percentage(first->reliability() * 100));
        showStat("uiImgEffi", Loca::percentage(first->efficiency() * 100));
    }
    updateScreen();
}

void Schedule::updateScreen() {
    showRouteOnMap();
    const bool complete = isComplete();
    setVisible("uiOk", complete);
    if (complete) {
        mEstimate->refresh();
    } else {
        showEstimate(Loca::translate("SID_EMPTY_TIME"), "SID_NA", Loca::translate("SID_NA"));
    }

    const int missing = route().missingContainerAmount();
    setVisible("uiMessage", missing > 0);
    setText("uiTxtMessage",
            Loca::translate("SID_NOT_ENOUGH_CONTAINERS_MESSAGE_SOME", {missing, route().missingContainerCosts()}));

    const bool carrying = route().currentLoadType() != ScheduleManager::NOT_LOADING;
    setVisible("uiMiniHelp", !complete);
    setText("uiTxtMiniHelp", carrying ? "SID_SELECT_UNLOAD_LOCATION" : "SID_SELECT_LOAD_LOCATION");
    setVisible("uiBtDeleteAll", !route().schedule().empty());
    showAcceptButton();
    stackBlocks();
}

void Schedule::showRouteOnMap() {
    killArray(mHighlights);
    const std::vector<ScheduleEntry>& stops = route().schedule();
    for (std::size_t i = 1; i < stops.size(); ++i) {
        mHighlights.emplace_back(
            make<TrackHighlight>(stops[i - 1].locationId, stops[i].locationId, TrackManager::OWN_TRACKS));
    }
}

void Schedule::showAcceptButton() {
    const Transporter* only = vecTransporter().size() == 1 ? vecTransporter().front() : nullptr;
    const bool unchanged = only && isComplete() && isDrivenBy(*only);
    setLabel("uiBtAcceptSchedule", unchanged ? "SID_UPDATE_SCHEDULE" : "SID_ACCEPT_SCHEDULE");
    setEnabled("uiBtAcceptSchedule",
               !vecTransporter().empty() && (!unchanged || (only->lowLoad() && checkMissingForFree())));
}

/// The list has the room that the blocks leave. They follow its end, and the panel ends with the last of them.
void Schedule::stackBlocks() {
    std::vector<XDisplayObject*> blocks;
    double room = findSafe("uiEditor").height() - mStopList->y() - 1.5 * BLOCK_GAP;
    for (const std::string_view name : {"uiOk", "uiMiniHelp", "uiMessage", "uiBtDeleteAll"}) {
        if (XDisplayObject& block = findSafe(name); block.visible()) {
            blocks.push_back(&block);
            room -= block.height() + BLOCK_GAP;
        }
    }
    mStopList->setHeight(room);
    const double listHeight = std::min<double>(mStopList->totalSize(), room);
    double y = mStopList->y() + (mStopList->length() > 0 ? listHeight + BLOCK_GAP : 0);
    for (XDisplayObject* block : blocks) {
        block->setY(y);
        y += block->height() + BLOCK_GAP;
    }
    findSafe("uiEditorGround").setHeight(y + BLOCK_GAP / 2);
}

void Schedule::onEstimate(XEvent& event) {
    const Value& round = event.data;
    showEstimate(Loca::time(round["time"].toNumber(0)), Loca::currency(round["revenue"].toNumber(0)),
                 Loca::amountPerHour(round["amount"].toNumber(0)));
    for (ScheduleContainer* row : mStopList->rows<ScheduleContainer>()) {
        row->updateDisplay(mEstimate);
    }
}

void Schedule::showEstimate(std::string_view time, std::string_view revenue, std::string_view amount) {
    setText("uiTxtTime", Loca::translate("SID_SCHEDULE_TIME").append(" ").append(time));
    setText("uiTxtRevenue", revenue);
    setText("uiTxtAmount", Loca::translate("SID_SCHEDULE_AMOUNT").append(" ").append(amount));
}

void Schedule::accept(XButton& button) {
    route().accept(&button);
    SoundManager::instance().playSound("transport");
}

void Schedule::deleteAll() {
    mStopList->clearList(true);
    route().deleteAll();
}

void Schedule::buyMissing(XButton& button) {
    button.setEnabled(false);
    const auto buy = [&button, offered = route().missingContainer()] {
        button.setEnabled(true);
        if (route().missingContainer() == offered) { // Or else it was made from old counts, and has been put right.
            route().buyMissingContainer(Notices::failureToast(), &button);
        }
    };
    CopyKeeper::instance().whenSettled(Copies::STOCK, {&button, buy});
}

} // namespace quellan
