#pragma once

#include <deque>
#include <vector>

#include "system/basic/BaseObject.h"

namespace quellan {

/// The requests that are about to change a model, whoever has sent them. While one is open, the model is out of date.
class OpenRequests : public BaseObject {
public:
    void add(NetRequest& request);
    /// A request no longer counts while its own callback runs.
    bool any() const;
    /// Calls back as soon as none is open, which may be at once. Those who wait take turns.
    void whenNone(Callback<> callback);

private:
    void serveWaiting();

    std::vector<Weak<NetRequest>> mRequests;
    std::deque<Callback<>> mWaiting;
};

} // namespace quellan
