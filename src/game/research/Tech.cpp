#include "game/research/Tech.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "game/data/TransporterTypes.h"
#include "game/research/ResearchView.h"
#include "game/utils/GoodUtils.h"
#include "support/Bounds.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

Tech::Type typeOf(const Value& record) {
    return record.has("upgrade")       ? Tech::TYPE_UPGRADE
           : record.has("bonus")       ? Tech::TYPE_BONUS
           : record.has("transporter") ? Tech::TYPE_TRANSPORTER
                                       : Tech::TYPE_NONE;
}

/// Names come in three grades; the gain that earns a grade grows with its square.
int gradeOf(const TransporterUpgrade& upgrade) {
    double steps = 1;
    switch (upgrade.attribute) {
        case TransporterAttributeType::SPEED:
            steps = upgrade.mod.add / 5;
            break;
        case TransporterAttributeType::CAPACITY:
            steps = upgrade.mod.add;
            break;
        case TransporterAttributeType::RELIABILITY:
        case TransporterAttributeType::EFFICIENCY:
            steps = upgrade.mod.add * 10;
            break;
        default:
            break;
    }
    return Utils::iClamp(ceilToInt(std::sqrt(steps)), 1, 3);
}

} // namespace

Tech::Tech(Value record, ResearchView* view)
    : mData(std::move(record)),
      mView(view),
      mTechId(mData["id"].toInt()),
      mTechType(typeOf(mData)),
      mTransporter(mTechType == TYPE_TRANSPORTER ? mData["transporter"].toInt() : 0),
      mPhase(readEra(mData["era"])),
      mNeeded(readCount(mData["points"])),
      mResearched(mNeeded == 0) {}

std::string Tech::techName() const {
    if (const TransporterUpgrade* entry = upgrade()) {
        return Loca::translate(fmt::format("SID_UPGRADE_{}_{}", enumName(entry->attribute), gradeOf(*entry)));
    }
    return mTechType == TYPE_BONUS ? Loca::translate("SID_PRICE_BONUS") : std::string();
}

std::string Tech::icon() const {
    if (mTechType == TYPE_TRANSPORTER) {
        return TransporterTypes::getTransporterIcon(mTransporter);
    }
    if (const TransporterUpgrade* entry = upgrade()) {
        return "icon_tech_" + toLowerCase(enumName(entry->attribute));
    }
    return mTechType == TYPE_BONUS ? GoodUtils::getIcon(bonus().goodType) : "bt_round_microscope";
}

const TransporterUpgrade* Tech::upgrade() const {
    const Value& link = mData["upgrade"];
    return mTechType == TYPE_UPGRADE
               ? TransporterTypes::getTransporterUpgrade(link["transporter"].toInt(), link["upgrade"].toInt())
               : nullptr;
}

Tech::Bonus Tech::bonus() const {
    const Value& record = mData["bonus"];
    return {GoodType{record["goodType"].toInt()}, record["mod"]["factor"].toNumber(0)};
}

bool Tech::researchable() const {
    return mPrevious.empty() || std::ranges::any_of(mPrevious, [](Tech* tech) { return tech && tech->researched(); });
}

void Tech::addNext(Tech& tech) {
    mNext.emplace_back(&tech);
    tech.addPrevious(*this);
}

void Tech::setPoints(int points) {
    if (mResearched || points == mInvested) {
        return;
    }
    mInvested = points;
    if (mInvested >= mNeeded) {
        complete();
    }
    tell();
}

void Tech::complete() {
    mResearched = true;
    dispatchSimpleXEvent(RESEARCH_COMPLETE);
    if (mView) {
        mView->dispatchSimpleXEvent(ResearchView::RESEARCH_COMPLETE, this);
    }
    for (Tech* follower : mNext) {
        if (follower) {
            follower->tell();
        }
    }
}

void Tech::research(IRequestHandler* button) {
    if (mView) {
        mView->research(mTechId, button);
    }
}

} // namespace quellan
