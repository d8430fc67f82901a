#pragma once

#include <vector>

#include "enums/TransporterAttributeType.h"
#include "game/profile/Modifier.h"

namespace quellan {

class Value;

/// A change to one attribute of a transporter, brought by research or by a plugin.
struct TransporterUpgrade {
    /// 0 when the record names none.
    TransporterAttributeType attribute{};
    /// Neutral when the record has none.
    Modifier mod;
    bool hasMod = false;
    /// The tech that unlocks an upgrade of a transporter type, or 0.
    int researchId = 0;

    static std::vector<TransporterUpgrade> readList(const Value& records);
};

} // namespace quellan
