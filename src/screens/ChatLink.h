#pragma once

#include "game/chat/ChatDataTypes.h"
#include "support/Value.h"

namespace quellan {

/// What an element carries as its data, so that dropping it on a chat posts a link.
inline Value chatLink(ChatDataTypes kind, int id) {
    return {{"type", kind}, {linkField(kind), id}};
}

} // namespace quellan
