/*
 * Shows the licence counts and the price of one good in a pooled row. `setContainerData` binds the
 * row to its good and starts listening for updates; `recycle` ends that, so a reused row does not
 * hear them twice. A press passes the current good on to the list.
 */
#include "screens/transporter/licenses/LicenseContainer.h"

#include <string>
#include <string_view>

#include "game/manager/ContainerManager.h"
#include "game/utils/GoodUtils.h"
#include "screens/location/EconomyDisplay.h"
#include "system/locale/Loca.h"

namespace quellan {

void LicenseContainer::setUp() {
    PooledRow::setUp();
    setName("uiLicenseContainer");
    onClick("uiBtContainer", [this] { dispatchSimpleXEvent(LICENSE_SELECTED, mGood); });
}

void LicenseContainer::setContainerData(GoodType good) {
    mGood = good;
    registerXEventListener(ContainerManager::instance(), ContainerManager::UPDATE_EVENT, [this](XEvent& event) {
        if (event.data.toInt() == enumValue(mGood)) {
            updateDisplay();
        }
    });
    showGood(*this, good, "uiImgGoodType");
    setText("uiTxtName", GoodUtils::getName(good));
    // Draws the first values, since the listener reacts only to later updates.
    updateDisplay();
}

void LicenseContainer::updateDisplay() {
    setText("uiTxtAmount", Loca::number(overall()));
    setText("uiTxtFree", Loca::number(free()));
    setText("uiTxtPrice", Loca::currency(ContainerManager::getContainerPrice(mGood)));
}

int LicenseContainer::free() const {
    return ContainerManager::instance().getFreeContainer(mGood);
}

int LicenseContainer::overall() const {
    return ContainerManager::instance().getOverallContainer(mGood);
}

// For "phase" the level is appended as a second key, so goods of the same phase are ordered by
// level. "amount" has no branch of its own and takes the overall count, as would an unknown tag.
std::string LicenseContainer::getSortValue(std::string_view tag) const {
    if (tag == "phase") {
        return sortKey(ContainerManager::getContainerPhase(mGood)) +
               sortKey(toInt(ContainerManager::getContainerLevel(mGood)));
    }
    if (tag == "cost") {
        return sortKey(toInt(ContainerManager::getContainerPrice(mGood)));
    }
    return sortKey(tag == "free" ? free() : overall());
}

void LicenseContainer::recycle() {
    releaseXEventListeners(ContainerManager::existing());
    PooledRow::recycle();
}

} // namespace quellan
