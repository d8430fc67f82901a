#include "game/profile/BonusManager.h"

#include <cmath>
#include <string>
#include <utility>

namespace quellan {

void BonusManager::applyData(const Value& record) {
    applyAttributes(record["attributes"]);
    for (const Value& entry : record["attMods"].items()) {
        const Modifier mod = Modifier::from(entry["mod"]);
        setAttribMod(AttributeType{entry["typeId"].toInt()}, mod.add, mod.factor, entry["cause"].toText());
    }
    for (const Value& entry : record["priceMods"].items()) {
        const Modifier mod = Modifier::from(entry);
        mPriceMods[entry["typeId"].toInt()] = {mod.add, mod.factor, entry["cause"].toText()};
    }
}

void BonusManager::applyAttributes(const Value& attributes) {
    for (const Value& entry : attributes.items()) {
        if (const double value = entry["value"].toNumber(NOT_A_NUMBER); !std::isnan(value)) {
            setAttrib(AttributeType{entry["typeId"].toInt()}, value);
        }
    }
}

void BonusManager::setAttrib(AttributeType id, double value) {
    if (Attribute& attribute = getAttrib(id); attribute.value() != value) {
        attribute.setValue(value);
        dispatchSimpleXEvent(ATTRIB_EVENT, id);
    }
}

void BonusManager::setAttribMod(AttributeType id, double add, double factor, std::string cause) {
    getAttrib(id).addMod(add, factor, std::move(cause));
}

const AttributeMod* BonusManager::getPriceMod(int typeId) const {
    const auto found = mPriceMods.find(typeId);
    return found == mPriceMods.end() ? nullptr : &found->second;
}

} // namespace quellan
