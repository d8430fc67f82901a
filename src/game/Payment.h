#pragma once

#include <string_view>
#include <utility>

#include "game/Notices.h"
#include "system/network/ServerManager.h"

namespace quellan {

/// Sends a screen's request that spends something. The server acts on it whether the screen lives to hear of it or
/// not, so the request belongs to nobody: `onPaid` always runs, and holds the screen by a `Weak` link.
inline Ref<NetRequest> sendPayment(std::string_view path, Value params, IRequestHandler* button,
                                   Method<NetRequest&> onPaid, RequestCallback onFailure = Notices::failureToast()) {
    return ServerManager::instance().call(path, std::move(params), RequestCallback::unowned(std::move(onPaid)),
                                          std::move(onFailure), {}, button);
}

} // namespace quellan
