#pragma once

#include <string_view>

#include "game/Notices.h"

namespace quellan {

/// Sends a screen's request that spends something. The server acts on it whether the screen lives to hear of it or
/// not, so the request belongs to nobody: `onPaid` always runs, and holds the screen by a `Weak` link.
void sendPayment(std::string_view path, Value params, IRequestHandler* button, Method<NetRequest&> onPaid,
                 RequestCallback onFailure = Notices::failureToast());

} // namespace quellan
