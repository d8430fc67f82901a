#include "screens/research/ResearchTransporter.h"

#include <fmt/core.h>

#include <string>
#include <string_view>

#include "game/data/TransporterView.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/ProfileManager.h"
#include "game/research/ResearchManager.h"
#include "game/utils/GoodUtils.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/EntityManager.h"
#include "system/UI/XButton.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

std::string statText(TransporterAttributeType attribute, double value) {
    switch (attribute) {
        case TransporterAttributeType::SPEED:
            return Loca::speed(value * TransporterTypes::speedFactor());
        case TransporterAttributeType::CAPACITY:
            return Loca::amount(value);
        default:
            return Loca::percentage(100 * value);
    }
}

} // namespace

ResearchTransporter::ResearchTransporter(Tech* tech) : ResearchInfo(tech), mTransporterType(tech->transporter()) {}

void ResearchTransporter::setUp() {
    ResearchInfo::setUp();
    onClick("uiBtBuy", &ResearchTransporter::buy);
    load("ResearchTransporter.xml");
}

void ResearchTransporter::onLoadComplete() {
    ResearchInfo::onLoadComplete();
    registerXEventListener(TransporterManager::instance().ownView(), TransporterView::NEW_TRANSPORTER,
                           &ResearchTransporter::updateDisplay);
    // The type's upgrades change its figures and its price.
    registerXEventListener(ResearchManager::instance().ownView(), ResearchView::RESEARCH_UPDATE,
                           &ResearchTransporter::updateDisplay);
}

void ResearchTransporter::updateDisplay() {
    using enum TransporterAttributeType;
    const int type = mTransporterType;
    const GoodGroupType group = TransporterTypes::getGroupType(type);
    const Colony* home = EntityManager::instance().getColony(ProfileManager::instance().homeColonyId());

    setText("uiTxtTransporterType", GoodUtils::getGroupName(group));
    setTextColor("uiTxtTransporterType", GoodUtils::getGroupColor(group));
    setGoodGroup(findImage("uiImgGoodGroup"), group);
    setText("uiTxtName", TransporterTypes::getTypeName(type));
    setText("uiTxtPrice", Loca::currency(TransporterTypes::getCosts(type)));
    setText("uiTxtStart", home ? home->name() : "");
    setText("uiTxtAmount", translate("SID_OWNED", {TransporterManager::instance().getTransporterAmount(type)}));
    for (const TransporterAttributeType attribute : {SPEED, CAPACITY, EFFICIENCY, RELIABILITY}) {
        showStat(attribute);
    }
    ResearchInfo::updateDisplay();
}

void ResearchTransporter::showStat(TransporterAttributeType attribute) {
    const double base = TransporterTypes::getBaseAttrib(mTransporterType, attribute);
    const double now = base + TransporterTypes::getResearchBonus(mTransporterType, attribute);
    const double best = base + TransporterTypes::getResearchBonus(mTransporterType, attribute, false);
    const double full = TransporterTypes::getMaxAttrib(attribute);

    XDisplayObject& row = findSafe(fmt::format("ui{}", enumName(attribute)));
    const auto setBar = [&](std::string_view name, double value) {
        row.findSafe(name).setRelativeWidth(full > 0 ? Utils::fClamp(value / full, 0, 1) : 0);
    };
    row.setText("uiTxtValue", statText(attribute, now));
    setBar("uiImgProgress1", base);
    setBar("uiImgProgress2", now);
    setBar("uiImgProgress3", best);
}

void ResearchTransporter::buy(XButton& button) {
    TransporterManager::instance().buy(mTransporterType, ProfileManager::instance().homeColonyId(), &button);
}

} // namespace quellan
