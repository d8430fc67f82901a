/*
 * Fills the marker of a transporter tech with the type's name, group, price, home colony and owned
 * amount, and lets the player buy one. The tech's own progress comes from ResearchInfo, whose
 * updateDisplay runs at the end of the one here. Besides the tech's events, new transporters and
 * any research of the player's own refresh the whole marker.
 */
#include "screens/research/ResearchTransporter.h"

#include "game/data/TransporterView.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/ProfileManager.h"
#include "game/research/ResearchManager.h"
#include "game/utils/GoodUtils.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/EntityManager.h"
#include "screens/location/EconomyDisplay.h"
#include "system/UI/XButton.h"
#include "system/locale/Loca.h"

namespace quellan {

// The tech is read at once, so it must not be null here, although the base class allows that.
ResearchTransporter::ResearchTransporter(Tech* tech) : ResearchInfo(tech), mTransporterType(tech->transporter()) {}

void ResearchTransporter::setUp() {
    ResearchInfo::setUp();
    onClick("uiBtBuy", &ResearchTransporter::buy);
    load("ResearchTransporter.xml");
}

void ResearchTransporter::onLoadComplete() {
    ResearchInfo::onLoadComplete();
    // The owned amount changes with each purchase, including those made elsewhere in the game.
    registerXEventListener(TransporterManager::instance().ownView(), TransporterView::NEW_TRANSPORTER,
                           &ResearchTransporter::updateDisplay);
    // The type's upgrades change its figures and its price.
    registerXEventListener(ResearchManager::instance().ownView(), ResearchView::RESEARCH_UPDATE,
                           &ResearchTransporter::updateDisplay);
}

void ResearchTransporter::updateDisplay() {
    const int type = mTransporterType;
    const GoodGroupType group = TransporterTypes::getGroupType(type);
    // The home colony may not be found. Its name is then left blank, while the figures of the type
    // are still shown.
    const Colony* home = EntityManager::instance().getColony(ProfileManager::instance().homeColonyId());

    setText("uiTxtTransporterType", GoodUtils::getGroupName(group));
    setTextColor("uiTxtTransporterType", GoodUtils::getGroupColor(group));
    setGoodGroup(findImage("uiImgGoodGroup"), group);
    setText("uiTxtName", TransporterTypes::getTypeName(type));
    setText("uiTxtPrice", Loca::currency(TransporterTypes::getCosts(type)));
    setText("uiTxtStart", home ? home->name() : "");
    setText("uiTxtAmount", translate("SID_OWNED", {TransporterManager::instance().getTransporterAmount(type)}));
    showAttributes(*this, type);
    ResearchInfo::updateDisplay();
}

// The new transporter goes to the home colony as it is at the time of the tap, not as it was when
// the marker was last filled.
void ResearchTransporter::buy(XButton& button) {
    TransporterManager::instance().buy(mTransporterType, ProfileManager::instance().homeColonyId(), &button);
}

} // namespace quellan
