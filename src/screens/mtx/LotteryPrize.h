#pragma once

#include "enums/LotteryPrizeType.h"

#include <optional>
#include <string>

namespace quellan {

class Value;

/// How a prize of the lottery is shown.
struct LotteryPrize {
    std::string title; ///< a text key
    std::string value;
    std::string picture;
    int colorClass = 0;

    /// Nothing for a prize that this client cannot show. `item` is a record or an id, depending on the type.
    static std::optional<LotteryPrize> describe(LotteryPrizeType type, const Value& item);

    /// The type of transporter that can be won in the current era.
    static int bonusTransporterType();
};

} // namespace quellan
