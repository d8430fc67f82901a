/*
 * Floats a marker over a building site and shows what stands there. setBuilding() ties it to a
 * building, or to none for an empty site, and updateDisplay() then creates or kills the blocks for
 * name, level, production, construction and a new building to match the state. Later events repeat
 * this, and clock ticks are passed on to the production and construction blocks. A click opens the
 * building's details or, on an empty site of the player's own, the choice of a building.
 */
#include "screens/habitat/BuildingMiniInfo.h"

#include <cstdint>
#include <memory>
#include <string_view>

#include "game/controller/CameraController.h"
#include "game/habitat/HabitatManager.h"
#include "game/profile/ProfileManager.h"
#include "screens/Root.h"
#include "screens/habitat/BuildingConstruction.h"
#include "screens/habitat/BuildingProduction.h"
#include "screens/habitat/ChooseBuilding.h"
#include "screens/habitat/HabitatOverview.h"
#include "screens/habitat/HabitatRenderer.h"
#include "screens/habitat/HabitatSelector.h"
#include "system/UI/events/XUITouchAction.h"
#include "system/clock/ClockManager.h"
#include "system/locale/Loca.h"

namespace quellan {
namespace {

constexpr double SIZE = 300;
constexpr double DEPTH_OF_FULL_SIZE = 60;
constexpr double LARGEST_SCALE = 3;
constexpr double VISIBLE_REACH = 4;

// How far the blocks lie from the centre.
constexpr double NAME_OFFSET = 70;
constexpr double NEW_BUILDING_OFFSET = 100;
constexpr double FIRST_BLOCK_OFFSET = 170;
constexpr double SECOND_BLOCK_OFFSET = 325;

/// Tells whether a building can be upgraded now, and if not, why.
struct Indicator {
    std::string_view icon;
    // Empty when nothing stands in the way of an upgrade.
    std::string_view tooltip;
    std::uint32_t color;
    double alpha;
};

// The first reason that applies wins, so the order counts: a maxed building is shown as such even
// with no free slot, and the lack of a slot comes before a construction in progress and before the
// price.
Indicator indicatorOf(const HabitatBuilding& building) {
    constexpr std::uint32_t IDLE = 0x31B29F;
    constexpr std::uint32_t BLOCKED = 0xC90303;
    constexpr std::uint32_t READY = 0x10DF10;
    if (building.maxed()) {
        return {"icon_small_true", "SID_TT_BUILDING_MAXED", IDLE, 0.5};
    }
    if (!HabitatManager::instance().ownView().freeConstructionSlot()) {
        return {"icon_stop_sign", "SID_TT_BUILDING_BUILD_SLOTS_USED", IDLE, 0.5};
    }
    if (building.underConstruction()) {
        return {"icon_white_upgrade_shadow", "SID_TT_BUILDING_ALREADY_IN_PROGRESS", BLOCKED, 1};
    }
    // A price equal to the money still passes: 500 with 500 at hand is ready.
    if (building.price() > ProfileManager::instance().money()) {
        return {"icon_white_mdollar_shadow", "SID_TT_BUILDING_MONEY_LOW", BLOCKED, 1};
    }
    return {"icon_white_upgrade_shadow", "", READY, 1};
}

} // namespace

BuildingMiniInfo::BuildingMiniInfo(HabitatHotspot* hotspot) : Marker(INDEPENDENT), mHotspot(hotspot) {}

void BuildingMiniInfo::setUp() {
    Marker::setUp();
    setCamera(HabitatRenderer::instance().cameraController().camera());
    // A copy of the position, so the marker does not follow a later change of the hotspot's.
    setTarget(std::make_shared<const V3D>(mHotspot->base().pos));
    setPerspectiveScale(DEPTH_OF_FULL_SIZE);
    setPerspectiveMaxScale(LARGEST_SCALE);
    setVisibleReach(VISIBLE_REACH);
    setWidth(SIZE);
    setHeight(SIZE);
    setClickable(false);
    addElement(*templateLayout("tBuildingMiniInfo"));
    mScreenLoaded = true;

    HabitatManager& habitats = HabitatManager::instance();
    // The indicator depends on free slots and money, not just on the building, so these changes
    // refresh it too. The building's own events are registered in setBuilding().
    registerXEventListener(habitats.ownView(), HabitatView::UPDATE_EVENT, &BuildingMiniInfo::updateLevel);
    registerXEventListener(habitats, HabitatManager::UPDATE_EVENT, &BuildingMiniInfo::updateLevel);
    registerXEventListener(ProfileManager::instance(), ProfileManager::RESOURCE_UPDATE_EVENT,
                           &BuildingMiniInfo::updateLevel);
    registerXEventListener(find("uiBtInfo"), TOUCH_ACTION_EVENT, &BuildingMiniInfo::onPointer);
    onClick("uiBtInfo", &BuildingMiniInfo::open);
    ClockManager::instance().addTickObject(this);
}

void BuildingMiniInfo::setBuilding(HabitatBuilding* building) {
    if (building != mBuilding) {
        releaseXEventListeners(mBuilding);
        // Both blocks were made for the former building, and keepBlock() would keep an existing
        // one. The name and level blocks can stay, as updateDisplay() sets their contents anew.
        kill(mProduction);
        kill(mConstruction);
        mBuilding = building;
        for (const EventType event : {HabitatBuilding::START_CONSTRUCTION_EVENT,
                                      HabitatBuilding::FINISH_CONSTRUCTION_EVENT, HabitatBuilding::UPDATE_EVENT}) {
            registerXEventListener(mBuilding, event, &BuildingMiniInfo::updateDisplay);
        }
    }
    updateDisplay();
}

// Brings the block in line with what is wanted: an existing one is kept, a missing one created
// from its layout. The result is null when the block is not wanted.
XDisplayObject* BuildingMiniInfo::keepBlock(Weak<XDisplayObject>& block, bool wanted, std::string_view look,
                                            std::string_view parent) {
    if (!wanted) {
        kill(block);
    } else if (!block) {
        block = findSafe(parent).addElement(*templateLayout(look));
    }
    return block;
}

template <class Block>
void BuildingMiniInfo::keepBlock(Weak<Block>& block, bool wanted) {
    if (!wanted) {
        kill(block);
    } else if (!block) {
        block = findSafe("uiContent").addChild(make<Block>(this, mBuilding.get()));
    }
}

void BuildingMiniInfo::updateDisplay() {
    keepBlock(mNewBlock, !mBuilding && HabitatManager::instance().showsOwnView(), "tBuildingNew", "uiContent");
    updateLevel();
    if (keepBlock(mNameBlock, mBuilding != nullptr, "tBuildingName", "uiContent")) {
        setPlainText("uiTxtBuildingName", mBuilding->name());
    }
    keepBlock(mProduction, mBuilding && mBuilding->producer());
    keepBlock(mConstruction, mBuilding && mBuilding->underConstruction());
    // Last, as the places depend on which blocks now exist.
    stackBlocks();
}

void BuildingMiniInfo::stackBlocks() {
    // Points away from the centre: with a negative uiHeight() production sits at 170 and
    // construction at 325, otherwise at -170 and -325. Without production, construction moves in
    // to 170 or -170.
    const double outward = mHotspot->uiHeight() < 0 ? 1 : -1;
    const auto place = [outward](XDisplayObject* block, double offset) {
        if (block) {
            block->setY(offset * outward);
        }
    };
    place(find("uiNewBuildingBox"), NEW_BUILDING_OFFSET);
    place(mNameBlock, NAME_OFFSET);
    place(mProduction, FIRST_BLOCK_OFFSET);
    place(mConstruction, mProduction ? SECOND_BLOCK_OFFSET : FIRST_BLOCK_OFFSET);
}

void BuildingMiniInfo::updateLevel() {
    setVisible("uiImgDark", mBuilding != nullptr);
    XDisplayObject* block = keepBlock(mLevelBlock, mBuilding != nullptr, "tBuildingLevel", "uiCenter");
    if (!block) {
        return;
    }
    const Indicator indicator = indicatorOf(*mBuilding);
    block->setText("uiTxtLevel", Loca::number(mBuilding->level()));
    block->setImage("uiImgIndicator", indicator.icon);
    block->setTooltip("uiIndicator", indicator.tooltip);
    block->setAlpha("uiImgBG", indicator.alpha);
    block->setColor("uiImgBG", indicator.color);
}

void BuildingMiniInfo::tick() {
    if (mProduction) {
        mProduction->tick();
    }
    if (mConstruction) {
        mConstruction->tick();
    }
}

void BuildingMiniInfo::onPointer(XTouchActionEvent& event) {
    if (event.action.type == XUITouchAction::MOVE || event.action.type == XUITouchAction::MOVE_OUT) {
        mHotspot->setSelection(event.action.type == XUITouchAction::MOVE);
    }
}

// A building at level 0 that is not under construction is treated like an empty site. When the
// habitat shown is not the player's own, a click on such a site does nothing.
void BuildingMiniInfo::open() {
    if (mBuilding && (mBuilding->level() > 0 || mBuilding->underConstruction())) {
        if (HabitatOverview* screen = HabitatRenderer::instance().habitatOverview()) {
            screen->findSafe("uiHabitatDetailLayer").addChild(make<HabitatSelector>(*mHotspot, mBuilding.get()));
        }
    } else if (HabitatManager::instance().showsOwnView()) {
        // Above the overlay, which would cover its corners; owned, so that it still ends with the habitat.
        Root::addScreen(registerObject(make<ChooseBuilding>(mHotspot->id())));
    }
}

} // namespace quellan
