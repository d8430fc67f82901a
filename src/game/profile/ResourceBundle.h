#pragma once

#include <map>
#include <string>
#include <utility>

#include "enums/PlayerResourceType.h"
#include "support/Value.h"

namespace quellan {

/// Amounts by resource type, such as a price or what the player holds. A plain value.
class ResourceBundle {
public:
    using Amounts = std::map<PlayerResourceType, double>;

    ResourceBundle() = default;
    explicit ResourceBundle(const Value& amounts) { fromObject(amounts); }

    /// Copies amounts in from an object with types as keys, or from a list indexed by type.
    void fromObject(const Value& amounts);
    ResourceBundle clone() const { return *this; }

    const Amounts& getResources() const { return mAmounts; }
    void setResources(Amounts amounts) { mAmounts = std::move(amounts); }

    bool has(PlayerResourceType type) const { return mAmounts.contains(type); }
    /// 0 when there is none.
    double getResource(PlayerResourceType type) const { return has(type) ? mAmounts.at(type) : 0; }
    void setResource(PlayerResourceType type, double amount) { mAmounts[type] = amount; }
    void addResource(PlayerResourceType type, double amount) { mAmounts[type] += amount; }
    void sub(const ResourceBundle& other);

    /// Whether this bundle can pay for the other one.
    bool fits(const ResourceBundle& costs) const { return MISSING(*this, costs).mAmounts.empty(); }
    /// `missing`, with the shortfall of every type whose cost exceeds what is held.
    static ResourceBundle MISSING(const ResourceBundle& have, const ResourceBundle& costs, ResourceBundle missing);
    static ResourceBundle MISSING(const ResourceBundle& have, const ResourceBundle& costs) {
        return MISSING(have, costs, {});
    }

    /// The amount and the resource's name, in the player's language.
    static std::string getResourceString(PlayerResourceType type, double amount);
    /// All amounts but zeros, with "and" before the last.
    std::string toString() const;

private:
    Amounts mAmounts;
};

} // namespace quellan
