#include "game/data/TransporterTypes.h"

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <vector>

#include "game/research/ResearchManager.h"
#include "game/research/ResearchView.h"
#include "game/research/Tech.h"
#include "game/utils/GoodUtils.h"
#include "system/basic/Singleton.h"
#include "system/config/ConfigManager.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr double DEFAULT_SPEED_FACTOR = 50;
constexpr std::uint32_t BONUS_COLOR = 0xB917E6;
constexpr std::uint32_t RGB_MASK = 0xFFFFFF;

struct TypeTable : BaseObject, Singleton<TypeTable> {
    std::map<int, TransporterType> types;
    std::map<TransporterAttributeType, double> maxima;
    double speedFactor = DEFAULT_SPEED_FACTOR;
};

void linkUpgradesToTechs(TransporterType& type) {
    for (const auto& [techId, tech] : ResearchManager::instance().data()) {
        const Value& target = tech["upgrade"];
        const int index = target["upgrade"].toInt(-1);
        if (target["transporter"].toInt(-1) == type.id && index >= 0 && index < std::ssize(type.upgrades)) {
            type.upgrades[index].researchId = techId;
        }
    }
}

ResearchView* ownResearch() {
    return ResearchManager::instance().ownView();
}

bool isResearched(const TransporterUpgrade& upgrade) {
    return upgrade.researchId != 0 && ownResearch() && ownResearch()->isResearched(upgrade.researchId);
}

} // namespace

void TransporterTypes::initData(const Value& table) {
    for (const Value& record : table.values()) {
        TransporterType type = TransporterType::read(record);
        linkUpgradesToTechs(type);
        TypeTable::instance().types[type.id] = type;
    }
    calcMax();
}

void TransporterTypes::calcMax() {
    TypeTable& table = TypeTable::instance();
    table.speedFactor = ConfigManager::data("config")["speedFactor"].toNumber(table.speedFactor);
    for (const auto& [id, type] : table.types) {
        for (const EnumRow& row : enumRows<TransporterAttributeType>()) {
            const TransporterAttributeType attribute{row.value};
            double& maximum = table.maxima[attribute];
            maximum = std::max(maximum, type.base(attribute) + getResearchBonus(id, attribute, false));
        }
    }
}

void TransporterTypes::forgetTypes() {
    if (TypeTable* table = TypeTable::existing()) {
        table->types.clear();
        table->maxima.clear();
    }
}

const std::map<int, TransporterType>& TransporterTypes::data() {
    return TypeTable::instance().types;
}

const TransporterType& TransporterTypes::getConfigData(int type) {
    static const TransporterType UNKNOWN;
    const auto found = data().find(type);
    return found == data().end() ? UNKNOWN : found->second;
}

double TransporterTypes::speedFactor() {
    return TypeTable::instance().speedFactor;
}

double TransporterTypes::getMaxAttrib(TransporterAttributeType attribute) {
    return TypeTable::instance().maxima[attribute];
}

GoodGroupType TransporterTypes::getGroupType(int type) {
    const std::vector<GoodGroupType>& groups = getGoodTypes(type);
    return groups.empty() ? GoodGroupType{} : groups.size() == 1 ? groups.front() : GoodGroupType::ALL;
}

std::string TransporterTypes::getGroupName(int type) {
    return GoodUtils::getGroupName(getGroupType(type));
}

std::string TransporterTypes::getTypeName(int type) {
    return Loca::translate("SID_TRANSPORTER_TYPE_" + Utils::ndigits(type, 3));
}

std::string TransporterTypes::getTransporterIcon(int type) {
    return "TransporterIcon" + Utils::ndigits(type, 3);
}

int TransporterTypes::getTypeTechId(int type) {
    if (const ResearchView* research = ownResearch()) {
        for (const Tech* tech : research->techs()) {
            if (tech->transporter() == type) {
                return tech->id();
            }
        }
    }
    return 0;
}

double TransporterTypes::getResearchBonus(int type, TransporterAttributeType attribute, bool researchedOnly) {
    const TransporterType& config = getConfigData(type);
    double bonus = 0;
    for (const TransporterUpgrade& upgrade : config.upgrades) {
        if (upgrade.attribute == attribute && (!researchedOnly || isResearched(upgrade))) {
            bonus += config.gainFrom(upgrade);
        }
    }
    return bonus;
}

const TransporterUpgrade* TransporterTypes::getTransporterUpgrade(int type, int index) {
    const std::vector<TransporterUpgrade>& upgrades = getConfigData(type).upgrades;
    return index >= 0 && index < std::ssize(upgrades) ? &upgrades[index] : nullptr;
}

int TransporterTypes::getCosts(int type) {
    const TransporterType& config = getConfigData(type);
    double points = 0;
    for (const TransporterUpgrade& upgrade : config.upgrades) {
        points += isResearched(upgrade) ? ownResearch()->getTech(upgrade.researchId)->needed() : 0;
    }
    const Value& priceCurve = ConfigManager::settings()["transporter"]["priceIncreasePerResearchPoint"];
    return toInt(config.baseCosts + points * toInt(Utils::polynom(config.era, priceCurve)));
}

void TransporterTypes::applyTransporterColor(Mesh3D& mesh, int type) {
    const GoodGroupType group = getGroupType(type);
    if (group == GoodGroupType::ALL && isBonus(type)) {
        mesh.setExtraColor(BONUS_COLOR);
    } else if (!enumName(group).empty()) {
        mesh.setExtraColor(GoodUtils::getGroupColor(group) & RGB_MASK);
    }
}

} // namespace quellan
