#include "game/Payment.h"

#include <utility>

#include "game/profile/ProfileManager.h"
#include "system/network/ServerManager.h"

namespace quellan {

void sendPayment(std::string_view path, Value params, IRequestHandler* button, Method<NetRequest&> onPaid,
                 RequestCallback onFailure) {
    // After a lost answer it has been paid for all the same.
    const auto onEnd = [onFailure = std::move(onFailure)](NetRequest& request) {
        ProfileManager::instance().updateData();
        onFailure(request);
    };
    ServerManager::instance().call(path, std::move(params), RequestCallback::unowned(std::move(onPaid)),
                                   RequestCallback::unowned(onEnd), {}, button);
}

} // namespace quellan
