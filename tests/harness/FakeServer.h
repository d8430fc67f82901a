#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "enums/Errors.h"
#include "enums/SocketEvent.h"
#include "support/Hook.h"
#include "support/Value.h"
#include "system/network/Network.h"

namespace quellan::test {

/// Stands in for all servers while it lives, without sockets. Answers and pushed events arrive with the next frame,
/// or with `settle`. A path without a script succeeds with an empty answer.
///
///     server.answer("player/byname", 7);
///     ...
///     server.settle();
///     EXPECT_EQ(server.lastParams("player/byname"), (Value{{"name", "Ada"}}));
class FakeServer : public platform::Transport, private TransportSource {
public:
    struct Request {
        /// What follows "/api/"; for other addresses, all of it but the query.
        std::string path;
        /// The body, read as JSON.
        Value params;
        /// Empty when none was sent.
        std::string token;
        platform::HttpRequest http;
    };
    using Responder = std::function<platform::HttpResponse(const Request&)>;

    FakeServer();
    ~FakeServer() override;

    // Scripts. Each holds until the path gets another one, and is looked up when the answer is due.

    void answer(const std::string& path, Value data);
    void answerWith(const std::string& path, std::function<Value(const Value& params)> data);
    void fail(const std::string& path, Errors code);
    /// No answer: the client retries, then reports `Errors::SERVICE_NOT_FOUND`.
    void makeUnreachable(const std::string& path);
    void respond(const std::string& path, platform::HttpResponse response);
    void forget(const std::string& path) { mScripts.erase(path); }
    /// Takes all paths without a script.
    void respondToOthers(Responder responder) { mOthers = std::move(responder); }

    /// Keeps the path's requests from the server, which acts on their release. Mind that the client has only three
    /// requests in flight.
    void hold(const std::string& path) { mHeld.insert(path); }
    void release(const std::string& path) { mHeld.erase(path); }
    void holdAll() { mHoldsAll = true; }
    void releaseAll() { mHoldsAll = false; }

    // A real line: the server acts on a request with the next frame, even if the client has dropped it, and only the
    // answer is late or lost. So an answer tells of the state before whatever was sent after it. Events are not late.

    /// Answers arrive so much of the client's time after their request was sent; 0 ends that. One that would take
    /// longer than the client waits (`HttpRequest::stallTimeout`) is lost.
    void setLatency(std::uint32_t milliseconds) { mLatency = milliseconds; }
    /// The same for one path, which then ignores the figure for all. Requests already sent keep theirs.
    void setLatency(const std::string& path, std::uint32_t milliseconds) { mLatencies[path] = milliseconds; }
    /// The path's answers wait for their release.
    void holdAnswers(const std::string& path) { mHeldAnswers.insert(path); }
    void releaseAnswers(const std::string& path) { mHeldAnswers.erase(path); }
    /// The connection dies under the path's next answers, of which a question takes two to fail.
    void loseAnswers(const std::string& path, int count = 1) { mAnswersToLose[path] = count; }

    /// Delivers until nothing more is due, without moving the clock.
    void settle();

    // What the client has sent, oldest first.

    const std::vector<Request>& requests() const { return mRequests; }
    std::vector<std::string> paths() const;
    int count(std::string_view path) const;
    /// Absent when nothing was sent to the path.
    Value lastParams(std::string_view path) const;
    /// The event channel's text frames, read as JSON.
    const std::vector<Value>& frames() const { return mFrames; }
    void clearHistory();
    /// Grows whenever something travels, in either direction.
    std::size_t traffic() const { return mRequests.size() + mFrames.size() + mDeliveries; }

    // The event channel. It accepts connections, logins and pings unless told otherwise.

    /// Throws unless the channel is open (`ServerEventManager::instance().startTask()`, then `settle`).
    void push(SocketEvent event, Value data = {});
    void pushFrame(platform::WebSocketReport frame);
    bool socketOpen() const;
    const platform::WebSocketOptions& socketOptions() const { return mSocketOptions; }
    void dropSocket();
    void refuseSockets(bool refuse) { mRefusesSockets = refuse; }
    /// Replaces the answers to logins and pings.
    void onFrame(std::function<void(const std::string& text)> handler) { mOnFrame = std::move(handler); }
    /// Hears of each connection's opening (true) and closing.
    void onSocketChange(std::function<void(bool open)> handler) { mOnSocketChange = std::move(handler); }

    platform::TransferId send(platform::HttpRequest request, platform::HttpListener listener) override;
    void cancel(platform::TransferId transfer) override;
    std::shared_ptr<platform::WebSocket> makeSocket(platform::WebSocketOptions options,
                                                    platform::WebSocketListener listener) override;
    void poll() override { mDeliveries += deliver(); }

protected:
    /// How late the answer to a request that is being sent will be.
    virtual std::uint32_t latencyOf(const Request& request);
    /// How much of that the request takes to the server, where later ones may then overtake it.
    virtual std::uint32_t wayThereOf(const Request&, std::uint32_t /*latency*/) { return 0; }

private:
    class Socket;
    struct Transfer {
        Request request;
        platform::HttpListener listener;
        std::int64_t sentAt = 0;
        std::uint32_t latency = 0;
        std::uint32_t wayThere = 0;
        /// Set once the server has acted.
        std::optional<platform::HttpResponse> response{};
    };

    platform::Transport* transport() override { return this; }
    bool deliver();
    bool deliverAnswers();
    bool advance(platform::TransferId id);
    platform::HttpResponse act(const Request& request);
    void receiveFrame(const std::string& text);

    std::map<std::string, Responder> mScripts;
    Responder mOthers;
    std::set<std::string> mHeld;
    bool mHoldsAll = false;
    std::uint32_t mLatency = 0;
    std::map<std::string, std::uint32_t> mLatencies;
    std::set<std::string> mHeldAnswers;
    std::map<std::string, int> mAnswersToLose;
    std::vector<Request> mRequests;
    std::map<platform::TransferId, Transfer> mTransfers;
    platform::TransferId mLastTransfer = 0;
    std::size_t mDeliveries = 0;

    std::weak_ptr<Socket> mSocket;
    platform::WebSocketOptions mSocketOptions;
    bool mRefusesSockets = false;
    std::vector<Value> mFrames;
    std::function<void(const std::string&)> mOnFrame;
    std::function<void(bool)> mOnSocketChange;

    Hook<TransportSource> mHook{*this};
};

} // namespace quellan::test
