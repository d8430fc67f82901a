#include "game/Payment.h"

#include <utility>

#include "game/profile/ProfileManager.h"
#include "system/network/ServerManager.h"

namespace quellan {

void sendPayment(std::string_view path, Value params, IRequestHandler* button, Method<NetRequest&> onPaid,
                 RequestCallback onFailure) {
    ServerManager::instance().call(path, std::move(params), RequestCallback::unowned(std::move(onPaid)),
                                   std::move(onFailure), {}, button);
}

} // namespace quellan
