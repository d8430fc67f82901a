#pragma once

#include <memory>

#include "platform/net/Transport.h"
#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// Hook this to put another transport in place of the real one.
class TransportSource {
public:
    virtual ~TransportSource() = default;
    virtual platform::Transport* transport() { return nullptr; }
};

/// The client's one transport.
class Network : public BaseObject, public Singleton<Network> {
public:
    platform::Transport& transport();

    /// Delivers the answers and messages that have arrived. The main loop calls it between frames.
    void poll();

    /// Starts a transfer whose listener runs only while its owner lives, and whose errors are reported as uncaught.
    platform::TransferId send(platform::HttpRequest request, Callback<const platform::HttpResponse&> listener = {});

    /// Does nothing for 0 and for a transfer that has ended. Safe in dispose paths.
    static void cancel(platform::TransferId transfer);

private:
    platform::Transport* transportInUse();

    std::unique_ptr<platform::Transport> mRealTransport;
};

} // namespace quellan
