#include "screens/factory/MiniFactoryInfo.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <string_view>

#include "game/utils/GoodUtils.h"
#include "game/world/entities/Factory.h"
#include "screens/location/EconomyDisplay.h"
#include "support/Numbered.h"
#include "system/config/ConfigManager.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr int GOOD_SLOTS = 4;
/// By the number of goods less one, and a good's place among them. At 0 degrees an arm points to the right.
constexpr std::array<std::array<double, GOOD_SLOTS>, GOOD_SLOTS> ANGLES{
    {{180}, {155, 205}, {180, 135, 225}, {165, 195, 230, 130}}};
constexpr double HALF_TURN = 180;

int countAvailable(const Location::Goods& goods) {
    return std::min<int>(std::ranges::count_if(goods, GoodUtils::isGoodPhaseOk), GOOD_SLOTS);
}

/// Swings the arm round, and turns its button back so that the icon stays upright.
XDisplayObject& turnArm(XDisplayObject& arm, std::string_view buttonName, double degrees) {
    XDisplayObject& button = arm.findSafe(buttonName);
    arm.setRotation(degrees);
    button.setRotation(-degrees);
    return button;
}

double capacityOf(const Factory& factory) {
    return factory.capacity() != 0
               ? factory.capacity()
               : Utils::polynom(factory.level(), ConfigManager::settings()["factory"]["storageCapacityFactors"]);
}

} // namespace

void MiniFactoryInfo::setUp() {
    MiniLocationInfo::setUp();
    mShortInfo = find("uiShortInfo");
    mExtendedInfo = find("uiExtendedInfo");
    mInBlock = registerObject(Ref<XDisplayObject>(find("uiInBlock")));
    mInBlock->removeFromParent();
    showFade(mFadeValue);
    for (int number = 1; number <= GOOD_SLOTS; ++number) {
        onClick(numbered("uiBtGoodIn", number), &MiniFactoryInfo::openGood);
        onClick(numbered("uiBtGoodOut", number), &MiniFactoryInfo::openGood);
    }
}

void MiniFactoryInfo::onViewModeChanged(ViewMode mode) {
    if (mode != mViewMode && mShortInfo) {
        mFadeValue = 0;
        showFade(0);
    }
    MiniLocationInfo::onViewModeChanged(mode);
}

void MiniFactoryInfo::showFade(double compactness) {
    mShortInfo->setAlpha(compactness);
    mShortInfo->setVisible(compactness != 0);
    mExtendedInfo->setAlpha(1 - compactness);
    mExtendedInfo->setVisible(compactness != 1);
}

void MiniFactoryInfo::showData() {
    if (const auto* factory = as<Factory>(location())) {
        mTextBlock->setText("uiTxtLoadTime", waitText(*factory));
        placeOutputs(*factory);
        showInputs(*factory);
    }
    MiniLocationInfo::showData();
}

void MiniFactoryInfo::placeOutputs(const Factory& factory) {
    const Location::Goods& goods = factory.output();
    const int count = countAvailable(goods);
    int place = 0;
    for (int slot = 0; slot < std::ssize(goods) && place < count; ++slot) {
        if (GoodUtils::isGoodPhaseOk(goods[slot])) {
            XDisplayObject& arm = mExtendedInfo->findSafe(numbered("uiGoodOut", slot + 1));
            turnArm(arm, numbered("uiBtGoodOut", slot + 1), ANGLES[count - 1][place++] - HALF_TURN)
                .setData(goods[slot]);
        }
    }
}

void MiniFactoryInfo::showInputs(const Factory& factory) {
    const Location::Goods& goods = factory.input();
    if (factory.level() <= 0 || goods.empty()) {
        mInBlock->removeFromParent();
        return;
    }
    mExtendedInfo->findSafe("uiMiniInfo").addChild(mInBlock);
    for (int number = 1; number <= GOOD_SLOTS; ++number) {
        mInBlock->setVisible(numbered("uiGoodIn", number), false);
    }
    const int count = countAvailable(goods);
    int number = 0;
    for (auto good = goods.rbegin(); good != goods.rend() && number < count; ++good) {
        if (!GoodUtils::isGoodPhaseOk(*good)) {
            continue;
        }
        ++number;
        XDisplayObject& arm = mInBlock->findSafe(numbered("uiGoodIn", number));
        arm.setVisible(true);
        XDisplayObject& button = turnArm(arm, numbered("uiBtGoodIn", number), ANGLES[count - 1][count - number]);
        button.setTooltip(GoodUtils::getName(*good));
        button.setData(*good);
        button.setText("uiTxtPrice", Loca::currency(factory.getPrice(*good)));
        showGood(button, *good, "uiImgGood");
        showStock(button, factory.getStorageValue(*good) / capacityOf(factory), factory.getStorageDelta(*good) != 0);
    }
}

} // namespace quellan
