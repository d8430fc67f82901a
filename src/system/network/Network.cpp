#include "system/network/Network.h"

#include <utility>

#include "platform/net/CurlTransport.h"
#include "system/basic/UncaughtErrors.h"

namespace quellan {

platform::Transport& Network::transport() {
    if (!transportInUse()) {
        mRealTransport = platform::makeCurlTransport();
    }
    return *transportInUse();
}

void Network::poll() {
    if (platform::Transport* current = transportInUse()) {
        guarded([current] { current->poll(); });
    }
}

platform::TransferId Network::send(platform::HttpRequest request, Callback<const platform::HttpResponse&> listener) {
    return transport().send(std::move(request), [listener](const platform::HttpResponse& response) {
        guarded([&] { listener(response); });
    });
}

void Network::cancel(platform::TransferId transfer) {
    if (Network* network = existing(); transfer != 0 && network && network->transportInUse()) {
        network->transportInUse()->cancel(transfer);
    }
}

platform::Transport* Network::transportInUse() {
    platform::Transport* hooked = Hook<TransportSource>::get().transport();
    return hooked ? hooked : mRealTransport.get();
}

} // namespace quellan
