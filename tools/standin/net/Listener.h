#pragma once

#include <mutex>
#include <string>

#include "standin/Server.h"

struct mg_context;

namespace quellan::standin {

/// Puts one service of a `Server` on a loopback port for as long as it lives: the requests under "/api/", and for the
/// game server the event channel at "/ws". It works on threads of its own, and holds the mutex while in the server.
class Listener {
public:
    /// Port 0 takes any free one. Throws when the port cannot be had.
    Listener(Server& server, std::mutex& mutex, Service service, int port);
    ~Listener();
    Listener(const Listener&) = delete;
    Listener& operator=(const Listener&) = delete;

    /// Such as "http://127.0.0.1:8472".
    std::string url() const;

private:
    /// What the web library calls back.
    struct Handlers;

    Server& mServer;
    std::mutex& mMutex;
    Service mService;
    mg_context* mContext = nullptr;
};

} // namespace quellan::standin
