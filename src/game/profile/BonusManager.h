#pragma once

#include <map>
#include <string>

#include "game/profile/Attribute.h"
#include "game/profile/Modifier.h"
#include "support/Bounds.h"
#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

/// The player's attributes and price modifiers, as the game server computes them. Nothing is ever removed: what a
/// later record no longer names keeps its last value.
class BonusManager : public XEventDispatcher, public Singleton<BonusManager> {
public:
    /// An attribute's value has changed; the data is its id.
    static constexpr EventType ATTRIB_EVENT = "BonusAttribUpdate";
    /// The modifier that changes nothing.
    static constexpr Modifier DEFAULT_MOD{};

    /// Takes `attributes`, `attMods` and `priceMods` of a player record.
    void applyData(const Value& record);
    /// Takes a list of `typeId` and `value`.
    void applyAttributes(const Value& attributes);

    /// Made when it is first asked for.
    Attribute& getAttrib(AttributeType id) { return mAttributes.try_emplace(id, id).first->second; }
    void setAttrib(AttributeType id, double value);
    void setAttribMod(AttributeType id, double add, double factor, std::string cause);

    /// NaN for an attribute that was never set.
    double getAttribute(AttributeType id) { return getAttrib(id).value(); }
    double getAttributeBonus(AttributeType id) { return getAttrib(id).totalBonus(); }
    /// Null for a type without one.
    const AttributeMod* getPriceMod(int typeId) const;

    int transporterLimit() { return bounded(getAttribute(AttributeType::TRANSPORTER_LIMIT), COUNT_BOUND); }
    int researchLimit() { return bounded(getAttribute(AttributeType::RESEARCH_LIMIT), COUNT_BOUND); }
    int researchPointsPerDay() { return bounded(getAttribute(AttributeType::RESEARCH_PER_DAY), COUNT_BOUND); }
    int moneyLimit() { return toInt(getAttribute(AttributeType::MONEY_LIMIT)); }

private:
    std::map<AttributeType, Attribute> mAttributes;
    std::map<int, AttributeMod> mPriceMods;
};

} // namespace quellan
