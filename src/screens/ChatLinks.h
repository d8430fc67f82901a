#pragma once

#include "support/Value.h"

namespace quellan {

/// What an element carries as its data, so that dropping it on a chat posts a link.
namespace ChatLinks {

inline Value item(int id) {
    return {{"type", 1}, {"itemId", id}};
}

inline Value location(int id) {
    return {{"type", 3}, {"locationId", id}};
}

inline Value transporter(int id) {
    return {{"type", 4}, {"transporterId", id}};
}

} // namespace ChatLinks

} // namespace quellan
