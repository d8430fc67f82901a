#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/data/TransporterType.h"
#include "support/GameRules.h"

namespace quellan {

class Mesh3D;

/// The table of transporter types, and what follows from it and from the player's research. Using it fetches no
/// fleet. A type that the table lacks reads as one with nothing in it.
class TransporterTypes {
public:
    /// Adds or replaces types. The techs have to be loaded, since upgrades are linked to them here.
    static void initData(const Value& table);
    /// Raises the maxima to what any type reaches with all its upgrades.
    static void calcMax();

    static const std::map<int, TransporterType>& data();
    static bool isKnownType(int type) { return data().contains(type); }
    static const TransporterType& getConfigData(int type);

    /// Turns a speed attribute into the km/h that the player sees.
    static double speedFactor();
    /// The full length of an attribute's bar.
    static double getMaxAttrib(TransporterAttributeType attribute);

    static int getTypePhase(int type) { return getConfigData(type).era; }
    static const std::vector<GoodGroupType>& getGoodTypes(int type) { return getConfigData(type).goodGroupTypes; }
    /// `ALL` for a type that carries more than one group.
    static GoodGroupType getGroupType(int type);
    /// A text key.
    static std::string getGroupName(int type);
    /// Translated.
    static std::string getTypeName(int type);
    static std::string getTransporterIcon(int type);
    static bool isBonus(int type) { return type >= FIRST_BONUS_TYPE; }
    /// The tech that unlocks the type, or 0.
    static int getTypeTechId(int type);

    static double getBaseAttrib(int type, TransporterAttributeType attribute) {
        return getConfigData(type).base(attribute);
    }
    /// What the upgrades add to the base value.
    static double getResearchBonus(int type, TransporterAttributeType attribute, bool researchedOnly = true);
    /// Null outside the list.
    static const TransporterUpgrade* getTransporterUpgrade(int type, int index);

    static int getBaseCosts(int type) { return getConfigData(type).baseCosts; }
    /// The price for this player: it grows with the research points spent on the type.
    static int getCosts(int type);

    /// Tints a mesh by the group of goods that the type carries.
    static void applyTransporterColor(Mesh3D& mesh, int type);

protected:
    static void forgetTypes();
};

} // namespace quellan
