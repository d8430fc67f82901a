#pragma once

#include "support/Value.h"

namespace quellan {

/// A change to an attribute or a price.
struct Modifier {
    double add = 0;
    /// A fraction: 0.1 is ten per cent.
    double factor = 0;

    /// From a record with these two members; a missing one changes nothing.
    static Modifier from(const Value& record) { return {record["add"].toNumber(0), record["factor"].toNumber(0)}; }

    bool operator==(const Modifier&) const = default;
};

} // namespace quellan
