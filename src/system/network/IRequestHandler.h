#pragma once

namespace quellan {

class NetRequest;

/// A control that follows its request, as a button that is disabled meanwhile. It has to be a `BaseObject`.
class IRequestHandler {
public:
    virtual ~IRequestHandler() = default;

    /// The request has been made. It may still have to wait in the queue.
    virtual void onRequestStart(NetRequest& request) = 0;
    /// Its callback has run.
    virtual void onRequestFinished(NetRequest& request) = 0;
};

} // namespace quellan
