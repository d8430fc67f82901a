/*
 * Connects the civetweb library to the server: requests become calls that return JSON, and web
 * sockets become event channels known to the server by an id. The library calls the handlers on
 * its own threads, with the listener as their data pointer. Each of their calls into the server
 * goes through one helper, which takes the shared mutex and stops exceptions. Sockets are accepted
 * for the game service alone.
 */
#include "standin/net/Listener.h"

#include <civetweb.h>
#include <fmt/core.h>

#include <array>
#include <cstddef>
#include <cstdint>
#include <exception>
#include <stdexcept>
#include <string>
#include <string_view>

#include "support/Log.h"

namespace quellan::standin {
namespace {

constexpr std::string_view API_PREFIX = "/api/";
// The limit holds for request bodies and for single socket frames alike.
constexpr std::size_t MAX_BODY_BYTES = 256 * 1024;
constexpr int OPCODE_MASK = 0x0F;
constexpr int HTTP_OK = 200;
constexpr int KEEP_OPEN = 1;
constexpr int CLOSE = 0;
constexpr std::string_view PAGE = "This page stands in for one of the game's web sites.\n";

/// Empty when the body is too large, which the server then refuses as malformed.
std::string readBody(mg_connection* connection) {
    std::string body;
    std::array<char, 4096> buffer;
    // Reading goes on past the limit and drops the rest, so the client can finish sending while
    // the memory stays bounded at the limit plus one buffer.
    for (int count = 0; (count = mg_read(connection, buffer.data(), buffer.size())) > 0;) {
        if (body.size() <= MAX_BODY_BYTES) {
            body.append(buffer.data(), count);
        }
    }
    return body.size() <= MAX_BODY_BYTES ? body : std::string();
}

int respond(mg_connection* connection, const char* type, std::string_view body) {
    mg_send_http_ok(connection, type, static_cast<long long>(body.size()));
    mg_write(connection, body.data(), body.size());
    // A result other than 0 tells the library that the request has been handled, so it adds no
    // answer of its own.
    return HTTP_OK;
}

/// No exception may travel through the web library.
template <class Action>
bool withServer(std::mutex& mutex, Action action) {
    // The lock is held for the whole action, so an action must not take the same mutex again.
    const std::lock_guard lock(mutex);
    try {
        action();
        return true;
    } catch (const std::exception& error) {
        logWarning("The stand-in failed: {}", error.what());
        return false;
    }
}

// The id itself is kept in the library's pointer slot, and nothing is allocated. An empty slot
// reads as 0, which stands for a socket without a channel.
int idOf(const mg_connection* socket) {
    return static_cast<int>(reinterpret_cast<std::intptr_t>(mg_get_user_connection_data(socket)));
}

void prepareLibrary() {
    // A function's static is initialized once, even when several threads arrive together, so any
    // number of listeners share one call.
    [[maybe_unused]] static const unsigned FEATURES = mg_init_library(MG_FEATURES_WEBSOCKET);
}

} // namespace

struct Listener::Handlers {
    static Listener& listener(void* data) { return *static_cast<Listener*>(data); }

    static int onRequest(mg_connection* connection, void* data) {
        const char* uri = mg_get_request_info(connection)->local_uri;
        const std::string_view address = uri ? uri : "";
        if (address.starts_with("/pages/")) {
            return respond(connection, "text/plain", PAGE);
        }
        // An address outside the prefix becomes an empty path, and the server is still asked to
        // answer it.
        const std::string path(address.starts_with(API_PREFIX) ? address.substr(API_PREFIX.size()) : "");
        const char* token = mg_get_header(connection, "X-Auth-Token");
        // Read before the mutex is taken, so a slow client does not hold up the others.
        const std::string body = readBody(connection);

        Listener& self = listener(data);
        // The failure answer is prepared first. If the server throws, the assignment below never
        // happens and this one is sent.
        std::string answer = Refusal(Error::SERVICE_NOT_FOUND, "the server failed").envelope().toJson();
        withServer(self.mMutex,
                   [&] { answer = self.mServer.answer(self.mService, path, token ? token : "", body).toJson(); });
        return respond(connection, "application/json", answer);
    }

    static void onSocketOpen(mg_connection* socket, void* data) {
        // The server keeps this function for sending events, and it holds a bare pointer to the
        // socket. That is why closing the socket must disconnect the channel.
        const auto send = [socket](const std::string& frame) {
            mg_websocket_write(socket, MG_WEBSOCKET_OPCODE_TEXT, frame.data(), frame.size());
        };
        withServer(listener(data).mMutex, [&] {
            // The id is stored under the same lock that made the channel. If `connect` throws, the
            // slot stays empty and later reads as 0.
            const std::intptr_t id = listener(data).mServer.connect(send);
            // NOLINTNEXTLINE(performance-no-int-to-ptr): the library keeps only a pointer for us.
            mg_set_user_connection_data(socket, reinterpret_cast<void*>(id));
        });
    }

    static int onFrame(mg_connection* socket, int flags, char* bytes, std::size_t size, void* data) {
        // The low four bits of the flags hold the opcode, and the top bit marks the last fragment:
        // 0x81 masked gives 1, a text frame. Other kinds are ignored, except for a close.
        if ((flags & OPCODE_MASK) != MG_WEBSOCKET_OPCODE_TEXT) {
            return (flags & OPCODE_MASK) == MG_WEBSOCKET_OPCODE_CONNECTION_CLOSE ? CLOSE : KEEP_OPEN;
        }
        const auto receive = [&] { listener(data).mServer.receive(idOf(socket), {bytes, size}); };
        // The size is tested first, so an oversized frame closes the socket without reaching the
        // server. A failure inside the server closes it too.
        return size <= MAX_BODY_BYTES && withServer(listener(data).mMutex, receive) ? KEEP_OPEN : CLOSE;
    }

    static void onSocketClose(const mg_connection* socket, void* data) {
        // A socket whose opening failed has no channel to end.
        if (const int id = idOf(socket); id != 0) {
            withServer(listener(data).mMutex, [&] { listener(data).mServer.disconnect(id); });
            // Clearing the slot makes a second call for this socket do nothing.
            mg_set_user_connection_data(socket, nullptr);
        }
    }
};

Listener::Listener(Server& server, std::mutex& mutex, Service service, int port)
    : mServer(server), mMutex(mutex), mService(service) {
    prepareLibrary();
    const std::string address = fmt::format("127.0.0.1:{}", port);
    // Each open event channel takes up a thread.
    const char* threads = service == Service::Game ? "24" : "4";
    const char* options[] = {"listening_ports", address.c_str(), "num_threads", threads, "tcp_nodelay", "1", nullptr};
    const mg_callbacks callbacks{};
    // Worker threads run from here on, but the handlers that use this object are registered only
    // below, once its members are set.
    mContext = mg_start(&callbacks, nullptr, options);
    if (!mContext) {
        throw std::runtime_error(fmt::format("cannot open port {}; is another stand-in running?", port));
    }
    mg_set_request_handler(mContext, "/", Handlers::onRequest, this);
    if (service == Service::Game) {
        // The library keeps these pointers, and only reads through them.
        static const char* const NAMES[] = {"pallix-protocol"};
        static const mg_websocket_subprotocols SUBPROTOCOLS{1, const_cast<const char**>(NAMES)};
        // The null argument is the handler that could refuse a connection. The channel is opened
        // in the next one, which runs after the handshake, when frames may be sent.
        mg_set_websocket_handler_with_subprotocols(
            mContext, "/ws", const_cast<mg_websocket_subprotocols*>(&SUBPROTOCOLS), nullptr, Handlers::onSocketOpen,
            Handlers::onFrame, Handlers::onSocketClose, this);
    }
}

Listener::~Listener() {
    // This waits for the worker threads, whose handlers may need the mutex. Destroying a listener
    // while holding that mutex could therefore block forever.
    mg_stop(mContext);
}

std::string Listener::url() const {
    mg_server_port port{};
    // The library is asked for the port because the one requested may have been 0, which lets the
    // system choose.
    mg_get_server_ports(mContext, 1, &port);
    return fmt::format("http://127.0.0.1:{}", port.port);
}

} // namespace quellan::standin
