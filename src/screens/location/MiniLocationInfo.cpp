/*
 * Keeps a floating marker in step with one location, and fades it between a detailed and a compact
 * look by its distance from the centre of the screen. setUp finds the parts of the layout and
 * registers with the managers once; setID then binds a location, and recycle releases it for the
 * next use. The managers' events therefore also reach a marker without a location. Most changes
 * are shown at once through showData, which ends with the guild and the route buttons, while
 * arriving transporters are collected until update gives them rows.
 */
#include "screens/location/MiniLocationInfo.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <iterator>
#include <utility>
#include <vector>

#include "game/manager/ServerEventManager.h"
#include "game/profile/ProfileManager.h"
#include "game/schedule/ScheduleManager.h"
#include "game/utils/GoodUtils.h"
#include "game/world/entities/Location.h"
#include "game/world/entities/Transporter.h"
#include "screens/guild/GuildLogo.h"
#include "screens/location/DeliveryAnimationContainer.h"
#include "screens/location/EconomyDisplay.h"
#include "screens/location/WaitingTransporter.h"
#include "support/Numbered.h"
#include "system/UI/XButton.h"
#include "system/UI/XList.h"
#include "system/UI/XText.h"
#include "system/UI/events/XUITouchAction.h"
#include "system/clock/ClockManager.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/mesh/Mesh3D.h"

namespace quellan {

namespace {

constexpr double MIN_SCALE = 0.4;
constexpr double MAX_PHONE_SCALE = 2;
constexpr int OUTPUT_SLOTS = 3;
/// Of the distance from the centre of the screen, in half screens, within which a marker is detailed.
constexpr double DETAIL_RADIUS_SQUARED = 0.09;
// A complete fade from 0 to 1 takes a third of a second.
constexpr double FADE_PER_SECOND = 3;
constexpr std::uint32_t UNCLAIMED_PAINT = 0xFFA0A0A0;
// Added once to the widest text, so it covers both sides together.
constexpr double PLATE_PADDING = 56;
// Limits the width that placeWaitingList gives the list, not the number of its rows.
constexpr int MAX_WAITING_SHOWN = 5;

} // namespace

void MiniLocationInfo::setUp() {
    WorldMarker::setUp();
    setPerspectiveMinScale(MIN_SCALE);
    setPerspectiveMaxScale(smartPhone() ? MAX_PHONE_SCALE : 1);

    mTextBlock = find("uiTextBlock");
    mDeliveries = find("uiLocationAnimation");
    mGuildLogo = find<GuildLogo>("uiGuild");
    // The Ref is taken before the block leaves its parent, and keeps it alive until showRouteState
    // adds it again.
    mRouteBlock = registerObject(Ref<XDisplayObject>(find("uiSchedule")));
    mRouteBlock->removeFromParent();
    mWaitingList = findList("uiTransporterHook");
    mWaitingList->removeFromParent();
    // Comes after the lookups, since it registers with the list and the logo found there.
    listen();
    readViewMode();
}

void MiniLocationInfo::listen() {
    // Rows come and go in several ways, so the list is placed by its own events and not by those
    // who change it.
    for (const EventType type : {XList::CONTAINER_ADDED, XList::CONTAINER_REMOVED}) {
        registerXEventListener(mWaitingList, type, &MiniLocationInfo::placeWaitingList);
    }
    for (const EventType type :
         {ScheduleManager::START_EVENT, ScheduleManager::END_EVENT, ScheduleManager::UPDATE_EVENT}) {
        registerXEventListener(ScheduleManager::instance(), type, &MiniLocationInfo::showData);
    }
    registerXEventListener(mGuildLogo, GuildLogo::DATA_EVENT, &MiniLocationInfo::onGuildLogo);
    registerXEventListener(find("uiBtSelect"), TOUCH_ACTION_EVENT, &MiniLocationInfo::onHover);
    registerXEventListener(ProfileManager::instance(), ProfileManager::LOCAL_SETTING_CHANGED_EVENT,
                           &MiniLocationInfo::readViewMode);
    registerXEventListener(ServerEventManager::instance(), ServerEventManager::TRANSPORTER_EARN_EVENT,
                           &MiniLocationInfo::onEarned);
    for (const std::string_view button : {"uiBtSelect", "uiImgPlate"}) {
        onClick(button, [this] {
            if (mLocation && !ScheduleManager::instance().active()) {
                mLocation->openSelector();
            }
        });
    }
    listenToRouteButtons();
}

// Binds the marker anew, whatever it showed before: unbind removes the listeners and rows of the
// former location first.
void MiniLocationInfo::setID(int locationId) {
    unbind();
    mLocation = Location::find(locationId);
    if (!mLocation) {
        return;
    }
    // Those who already wait raise no START_WAITING_EVENT for this marker, so they are queued by
    // hand. They get their rows at once instead of in update, so that the sorting includes them.
    for (Transporter* transporter : mLocation->getWaitingTransporters()) {
        mArrivals.add(transporter);
    }
    addWaitingRows();
    mWaitingList->sort();

    setTarget(mLocation->posHandle());
    registerXEventListener(mLocation, WorldEntity::DATA_UPDATE, &MiniLocationInfo::showData);
    registerXEventListener(mLocation, Location::START_WAITING_EVENT, &MiniLocationInfo::onStartWaiting);
    registerXEventListener(mLocation, Location::GUILD_CHANGE_EVENT, &MiniLocationInfo::onGuildChange);
    // The listeners report later changes only, so the present state has to be shown here.
    showData();
}

// Also runs on a marker without a location, such as one used for the first time: the exchange then
// yields null, and the rest clears what is already empty.
void MiniLocationInfo::unbind() {
    if (Location* former = std::exchange(mLocation, nullptr)) {
        releaseXEventListeners(former);
        former->setSelection(false);
    }
    setTarget(nullptr);
    mGuildLogo->setGuildId(0);
    mArrivals.clear();
    mWaitingList->recycleContainer();
    // Relies on recycle taking the animation out of its parent, so that index 0 holds another one
    // each time and the loop ends.
    while (mDeliveries->numChildren() > 0) {
        mDeliveries->getChildAt(0)->recycle();
    }
}

void MiniLocationInfo::recycle() {
    unbind();
    WorldMarker::recycle();
}

// Without rows the list has no parent that could dispose of it, so it is ended by hand. Its
// listeners go first, as otherwise a row removed on the way could call placeWaitingList on a
// marker that is being taken apart.
void MiniLocationInfo::onDispose() {
    mLocation = nullptr;
    releaseXEventListeners(mWaitingList);
    kill(mWaitingList);
    WorldMarker::onDispose();
}

void MiniLocationInfo::showData() {
    if (!mLocation) {
        return;
    }
    showOutputs();
    mTextBlock->setText("uiTxtName", typeAndLevel(*mLocation));
    mTextBlock->setText("uiTxtPlace", mLocation->name());
    fitPlate(*mTextBlock);
    // Not each layout has this second, shorter plate.
    if (XText* shortName = findText("uiTxtLocationName")) {
        shortName->setText(mLocation->name());
        fitPlate(*shortName->parent());
    }
    onGuildChange();
}

void MiniLocationInfo::showOutputs() {
    const Location::Goods& goods = mLocation->output();
    for (int slot = 0; slot < OUTPUT_SLOTS; ++slot) {
        XDisplayObject& block = findSafe(numbered("uiGoodOut", slot + 1));
        const bool shown = slot < std::ssize(goods) && GoodUtils::isGoodPhaseOk(goods[slot]);
        block.setVisible(shown);
        if (shown) {
            showGood(block, goods[slot], "uiImgGood");
            block.setTooltip(numbered("uiBtGoodOut", slot + 1), GoodUtils::getName(goods[slot]));
        }
    }
}

void MiniLocationInfo::fitPlate(XDisplayObject& block) {
    double widest = 0;
    for (XDisplayObject* child : block.children()) {
        if (auto* text = as<XText>(child)) {
            // showData has only just set the texts, so their vertices must be brought up to date
            // before the width is read.
            text->updateVertices();
            widest = std::fmax(widest, text->getTextWidth());
        }
    }
    // Texts of 90 and 120 give a plate of 120 + 56 = 176; a block without texts gets the padding
    // alone.
    block.findSafe("uiImgPlate").setWidth(widest + PLATE_PADDING);
}

void MiniLocationInfo::onGuildChange() {
    if (mLocation) {
        showGuild();
        showRouteState();
    }
}

// There are three cases. Below level 1 the guild counts as 0 and the building is not painted here;
// built without a guild it turns grey at once; with a guild its colour follows in onGuildLogo,
// when the logo reports its data.
void MiniLocationInfo::showGuild() {
    const bool built = mLocation->level() > 0;
    const int guildId = built ? mLocation->guildId() : 0;
    setVisible("uiImgGuild", guildId > 0);
    mGuildLogo->setGuildId(guildId);
    if (built && guildId == 0) {
        paintBuilding(UNCLAIMED_PAINT);
    }
}

void MiniLocationInfo::onGuildLogo() {
    paintBuilding(mGuildLogo->colors().back());
}

void MiniLocationInfo::paintBuilding(std::uint32_t color) {
    if (Mesh3D* building = mLocation->meshContainer()) {
        building->setExtraColor(color);
    }
}

void MiniLocationInfo::openGood(XButton& button) {
    if (mLocation) {
        mLocation->openSelector({{"preselection", button.data()}});
    }
}

void MiniLocationInfo::onHover(XTouchActionEvent& event) {
    const bool over = event.action.type == XUITouchAction::MOVE;
    // Other touch actions leave the selection as it is.
    if (mLocation && (over || event.action.type == XUITouchAction::MOVE_OUT)) {
        mLocation->setSelection(over);
    }
}

void MiniLocationInfo::onStartWaiting(XEvent& event) {
    if (auto* transporter = event.subjectAs<Transporter>()) {
        // Removed first, so that a transporter which starts to wait twice before the next update
        // is queued once.
        mArrivals.remove(transporter);
        mArrivals.add(transporter);
    }
}

void MiniLocationInfo::addWaitingRows() {
    std::vector<Ref<XContainer>> rows;
    mArrivals.forEach([&](Transporter& transporter) {
        // A transporter that is moved from one wait straight to the next has not left its former row.
        if (XContainer* former = mWaitingList->getContainer(&transporter)) {
            former->recycle();
        }
        // The transporter can have left between the event and this frame, and then gets no new
        // row.
        if (mLocation && mLocation->getWaitingTransporters().contains(&transporter)) {
            rows.emplace_back(WaitingTransporter::create(this, transporter));
        }
    });
    mArrivals.clear();
    mWaitingList->addContainers(rows);
}

void MiniLocationInfo::placeWaitingList() {
    const int rows = std::min(mWaitingList->length(), MAX_WAITING_SHOWN);
    if (rows == 0) {
        mWaitingList->removeFromParent();
        return;
    }
    // As wide as its rows, so that they stand centred.
    const double gap = mWaitingList->gap();
    // Three rows of 40 with a gap of 5 make 3 * 45 - 5 = 130, as there is no gap after the last.
    // Seven rows count as five and make 220.
    mWaitingList->setWidth(rows * (mWaitingList->getContainerAt(0)->width() + gap) - gap);
    // The list needs adding when it has no parent, or when something came after it, such as the
    // route block.
    if (children().back() != mWaitingList.get()) {
        addChild(mWaitingList);
    }
}

void MiniLocationInfo::onEarned(XEvent& event) {
    const Value& delivery = event.data;
    // The event reaches each marker for each delivery, so the id picks out the one concerned.
    if (mLocation && delivery["locationId"].toInt() == mLocation->id()) {
        addDeliveryAnimation(delivery["revenue"].toInt(), GoodType{delivery["goodType"].toInt()},
                             delivery["amount"].toInt());
    }
}

void MiniLocationInfo::addDeliveryAnimation(int money, GoodType good, int amount) {
    if (RenderManager::instance().isContextValid() &&
        ProfileManager::instance().getLocalSetting(LocalSettings::DELIVERY_ANIMATION).truthy()) {
        const auto delivery = DeliveryAnimationContainer::create(this, money, good, amount);
        // Places the new animation below the latest one, so that deliveries in quick succession do
        // not cover each other.
        if (!mDeliveries->children().empty()) {
            delivery->keepBelow(*mDeliveries->children().back());
        }
        mDeliveries->addChild(delivery);
    }
}

void MiniLocationInfo::readViewMode() {
    const bool tactic = ProfileManager::instance().getLocalSetting(LocalSettings::ENABLE_TACTIC_MODE).truthy();
    onViewModeChanged(tactic ? VIEW_MODE_TATIC : VIEW_MODE_NORMAL);
}

void MiniLocationInfo::update() {
    if (!mArrivals.empty()) {
        addWaitingRows();
    }
    WorldMarker::update();
    // The base update can leave the marker invalid, and its children must not be touched after
    // that.
    if (!valid()) {
        return;
    }
    // Runs backwards, so that an animation which leaves during its update does not shift those
    // still to come. The cast holds as long as addDeliveryAnimation alone adds children here.
    for (int index = mDeliveries->numChildren() - 1; index >= 0; --index) {
        static_cast<DeliveryAnimationContainer*>(mDeliveries->getChildAt(index))->updateAnimation();
    }
    if (mViewMode == VIEW_MODE_NORMAL) {
        stepFade();
    }
}

void MiniLocationInfo::stepFade() {
    // The position runs from 0 to 1 and is mapped to -1 to 1. At (0.6, 0.55) the squares add up to
    // 0.04 + 0.01 = 0.05, which is below 0.09 and so detailed; at (0.7, 0.5) they give 0.16, and
    // the marker becomes compact.
    const double dx = 2 * screenPosition().x - 1;
    const double dy = 2 * screenPosition().y - 1;
    const double target = dx * dx + dy * dy < DETAIL_RADIUS_SQUARED ? 0 : 1;
    // The exchange stands first, so the flag is cleared even while a fade is running. If the
    // target is already reached, the forced pass applies the same value again.
    if (std::exchange(mForceUpdate, false) || mFadeValue != target) {
        const double step = FADE_PER_SECOND * ClockManager::instance().delta();
        // The clamp makes the value land exactly on the target, which the comparison above needs
        // to come to rest: from 0.9, a step of 0.15 gives 1 and not 1.05.
        mFadeValue = mFadeValue < target ? std::min(target, mFadeValue + step) : std::max(target, mFadeValue - step);
        showFade(mFadeValue);
    }
}

} // namespace quellan
