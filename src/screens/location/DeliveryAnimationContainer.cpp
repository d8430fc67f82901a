/*
 * Animates one delivery by the time elapsed since setContainerData(), so that its pace does not
 * depend on the frame rate. That call also resets the start height, so keepBelow() has to follow
 * it.
 */
#include "screens/location/DeliveryAnimationContainer.h"

#include <algorithm>

#include "game/utils/GoodUtils.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr double FADE_START = 0.8; ///< as a share of the duration
constexpr double FADE_GROWTH = 0.5;
/// In rows. Of a whole crowd, the rest may cover each other rather than wander off.
constexpr int LOWEST_START = 3;

} // namespace

void DeliveryAnimationContainer::setContainerData(int money, GoodType good, int amount) {
    mStartTime = Utils::timer();
    mStartY = Y_OFFSET;
    setText("uiTxtAmount", Loca::number(amount) + "x");
    setText("uiTxtMoney", "= " + Loca::currency(money));
    setImage("uiImgIcon", GoodUtils::getIcon(good));
    updateAnimation();
}

void DeliveryAnimationContainer::keepBelow(const XDisplayObject& former) {
    mStartY = std::clamp(former.y() + height(), Y_OFFSET, Y_OFFSET + LOWEST_START * height());
    updateAnimation();
}

void DeliveryAnimationContainer::updateAnimation() {
    const double t = (Utils::timer() - mStartTime) / DURATION;
    if (t > 1) {
        recycle();
        return;
    }
    // Zero for the first 80 percent, then rising to 1. At 2,700 ms t is 0.9 and fade 0.5: the row
    // stands 180 above its start, at scale 1.25 and half transparent.
    const double fade = std::max(0.0, (t - FADE_START) / (1 - FADE_START));
    setY(Y_DIFF * t + mStartY);
    setScale(1 + FADE_GROWTH * fade);
    setAlpha(1 - fade);
}

void DeliveryAnimationContainer::recycle() {
    removeFromParent();
    PooledRow::recycle();
}

} // namespace quellan
