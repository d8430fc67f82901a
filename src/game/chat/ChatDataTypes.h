#pragma once

#include <string_view>

#include "enums/Enumeration.h"

namespace quellan {

// What a link in the chat points to: the "id" of a link, and the "type" of an element that is dragged into a chat.
// clang-format off
QUELLAN_ENUMERATION(ChatDataTypes,
    PLUGIN = 1,
    PLAYER = 2,
    LOCATION = 3,
    TRANSPORTER = 4,
)
// clang-format on

/// The member of a link that holds the id of the thing; empty for an unknown kind.
constexpr std::string_view linkField(ChatDataTypes kind) {
    switch (kind) {
        case ChatDataTypes::PLUGIN:
            return "itemId";
        case ChatDataTypes::PLAYER:
            return "playerId";
        case ChatDataTypes::LOCATION:
            return "locationId";
        case ChatDataTypes::TRANSPORTER:
            return "transporterId";
    }
    return {};
}

} // namespace quellan
