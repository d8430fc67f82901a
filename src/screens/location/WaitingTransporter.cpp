/*
 * Binds a pooled row to one waiting transporter and fills its bar as the departure comes nearer.
 * The binding lasts from setContainerData until recycle, which the START_ROUTE and REMOVED events
 * also trigger. In between, update redraws the bar from the transporter's remaining time.
 */
#include "screens/location/WaitingTransporter.h"

#include <string>
#include <string_view>
#include <utility>

#include "game/world/entities/Transporter.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr unsigned FRAMES_PER_BAR_STEP = 10;

} // namespace

void WaitingTransporter::setUp() {
    PooledRow::setUp();
    mBar = find("uiImgProgress");
    onClick("uiBtIcon", &WaitingTransporter::openPanel);
}

void WaitingTransporter::setContainerData(Transporter& transporter) {
    mTransporter = &transporter;
    // Kept as the divisor for the bar. The frame count restarts too, so the first update after
    // binding redraws at once.
    mOverallWait = transporter.overallWaitTime();
    mFrameCount = 0;
    setSubject(&transporter);
    setImage("uiBtIcon", transporter.icon());
    mBar->setRelativeWidth(0);
    setVisible("uiProgress", !transporter.parking());
    setVisible("uiImgEye", !transporter.playerTransporter());
    registerXEventListener(transporter, Transporter::START_ROUTE, &WaitingTransporter::recycle);
    registerXEventListener(transporter, WorldEntity::REMOVED, &WaitingTransporter::recycle);
}

std::string WaitingTransporter::getSortValue(std::string_view) const {
    return descendingSortKey(mTransporter ? toInt(mTransporter->startTime()) : 0);
}

void WaitingTransporter::update() {
    if (mFrameCount++ % FRAMES_PER_BAR_STEP == 0 && mTransporter) {
        // With 15 of 60 seconds left the bar stands at 0.75. A wait of 0 counts as full and avoids
        // the division.
        mBar->setRelativeWidth(mOverallWait > 0 ? Utils::fSat(1 - mTransporter->startTime() / mOverallWait) : 1);
    }
    PooledRow::update();
}

void WaitingTransporter::recycle() {
    // Clears the pointer, yet still hands the former transporter over for the release of its
    // listeners.
    releaseXEventListeners(std::exchange(mTransporter, nullptr));
    setSubject(nullptr);
    PooledRow::recycle();
}

void WaitingTransporter::openPanel() {
    if (mTransporter) {
        mTransporter->openSelector();
    }
}

} // namespace quellan
