#pragma once

#include <cstdint>

#include "enums/GoodType.h"
#include "system/UI/PooledRow.h"

namespace quellan {

/// The amount, the good and the money of one delivery, rising from a location's marker.
class DeliveryAnimationContainer : public PooledRow<DeliveryAnimationContainer> {
public:
    static constexpr double DURATION = 3000; ///< milliseconds
    static constexpr double Y_DIFF = -200;
    static constexpr double Y_OFFSET = -150;

    explicit DeliveryAnimationContainer(XLibrary* context) : PooledRow(context, "tDeliveryAnimationContainer") {}

    void setContainerData(int money, GoodType good, int amount);
    /// Starts lower if the one before it is still in the way. They rise at the same pace.
    void keepBelow(const XDisplayObject& former);
    /// When its time is up, it leaves its parent for the pool.
    void updateAnimation();
    void recycle() override;

private:
    std::int64_t mStartTime = 0;
    double mStartY = Y_OFFSET;
};

} // namespace quellan
