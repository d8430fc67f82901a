#pragma once

#include <string>
#include <vector>

#include "enums/AttributeType.h"
#include "support/Numbers.h"

namespace quellan {

/// A modifier and where it comes from, such as "guild".
struct AttributeMod {
    double add = 0;
    /// A fraction: 0.1 is ten per cent.
    double factor = 0;
    std::string cause;
};

/// One of the player's attributes. The value comes from the server with all modifiers counted in; they are kept only
/// to show the player where a bonus comes from.
class Attribute {
public:
    explicit Attribute(AttributeType id) : mId(id) {}

    AttributeType id() const { return mId; }
    /// NaN until it is first set.
    double value() const { return mValue; }
    void setValue(double value) { mValue = value; }

    /// One modifier for each cause, in the order the causes came.
    const std::vector<AttributeMod>& dicMod() const { return mMods; }
    bool hasMod() const { return !mMods.empty(); }
    /// Replaces the modifier of the same cause.
    void addMod(double add, double factor, std::string cause);

    /// The sum of the modifiers' `add`.
    double totalBonus() const;
    /// The sum of their `factor`.
    double totalMod() const;

private:
    double sumOf(double AttributeMod::*part) const;

    AttributeType mId;
    double mValue = NOT_A_NUMBER;
    std::vector<AttributeMod> mMods;
};

} // namespace quellan
