#include "harness/FakeServer.h"

#include <algorithm>
#include <cstddef>
#include <memory>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "platform/Clock.h"

namespace quellan::test {

using platform::HttpResponse;
using Kind = platform::WebSocketReport::Kind;

namespace {

std::string pathOf(const std::string& url) {
    constexpr std::string_view API = "/api/";
    const std::string address = url.substr(0, url.find('?'));
    const std::size_t at = address.find(API);
    return at == std::string::npos ? address : address.substr(at + API.size());
}

std::int64_t now() {
    return platform::Clock::current().milliseconds();
}

HttpResponse lost(const char* reason) {
    return {.outcome = HttpResponse::Outcome::Failed, .status = 0, .error = reason};
}

HttpResponse envelope(std::string_view member, Value content) {
    return {.body = Value{{member, std::move(content)}}.toJson()};
}

} // namespace

class FakeServer::Socket : public platform::WebSocket {
public:
    Socket(FakeServer& owner, platform::WebSocketListener listener) : server(&owner), mListener(std::move(listener)) {}

    void connect() override { mConnecting = !mOpen; }
    bool connected() const override { return mOpen; }

    void close() override {
        if (std::exchange(mConnecting, false) || mOpen) {
            reports.push_back({Kind::Closed});
        }
        setOpen(false);
    }

    void sendText(std::string_view text) override {
        if (mOpen && server) {
            server->receiveFrame(std::string(text));
        }
    }

    void sendBinary(std::string_view) override {}

    /// False when there was nothing to report.
    bool deliver() {
        if (std::exchange(mConnecting, false)) {
            finishConnecting();
        }
        const auto due = std::exchange(reports, {});
        for (const auto& report : due) {
            mListener(report);
        }
        return !due.empty();
    }

    /// Null once the server is gone.
    FakeServer* server;
    std::vector<platform::WebSocketReport> reports;

private:
    void finishConnecting() {
        if (server->mRefusesSockets) {
            reports.push_back({Kind::ConnectionFailed});
            reports.push_back({Kind::Closed});
        } else {
            reports.push_back({Kind::Opened});
            setOpen(true);
        }
    }

    void setOpen(bool open) {
        if (std::exchange(mOpen, open) != open && server && server->mOnSocketChange) {
            server->mOnSocketChange(open);
        }
    }

    platform::WebSocketListener mListener;
    bool mConnecting = false;
    bool mOpen = false;
};

FakeServer::FakeServer() : mOthers([](const Request&) { return HttpResponse{.body = "{}"}; }) {}

FakeServer::~FakeServer() {
    if (const auto socket = mSocket.lock()) {
        socket->server = nullptr;
    }
}

void FakeServer::answer(const std::string& path, Value data) {
    respond(path, envelope("data", std::move(data)));
}

void FakeServer::answerWith(const std::string& path, std::function<Value(const Value&)> data) {
    mScripts[path] = [data = std::move(data)](const Request& request) {
        return envelope("data", data(request.params));
    };
}

void FakeServer::fail(const std::string& path, Errors code) {
    respond(path, envelope("error", {{"code", code}, {"message", enumName(code)}}));
}

void FakeServer::makeUnreachable(const std::string& path) {
    respond(path, {.outcome = HttpResponse::Outcome::Failed, .status = 0, .error = "unreachable", .unsent = true});
}

void FakeServer::respond(const std::string& path, HttpResponse response) {
    mScripts[path] = [response = std::move(response)](const Request&) { return response; };
}

void FakeServer::settle() {
    constexpr int MAX_ROUNDS = 1000;
    for (int round = 0; deliver(); ++round) {
        if (round == MAX_ROUNDS) {
            throw std::runtime_error("The client never stops sending");
        }
    }
}

std::vector<std::string> FakeServer::paths() const {
    std::vector<std::string> paths;
    paths.reserve(mRequests.size());
    for (const Request& request : mRequests) {
        paths.push_back(request.path);
    }
    return paths;
}

int FakeServer::count(std::string_view path) const {
    return static_cast<int>(std::ranges::count(mRequests, path, &Request::path));
}

Value FakeServer::lastParams(std::string_view path) const {
    const auto last = std::ranges::find(mRequests.rbegin(), mRequests.rend(), path, &Request::path);
    return last == mRequests.rend() ? Value() : last->params;
}

void FakeServer::clearHistory() {
    mRequests.clear();
    mFrames.clear();
}

void FakeServer::push(SocketEvent event, Value data) {
    pushFrame({Kind::Text, Value{{"ev", event}, {"data", std::move(data)}}.toJson()});
}

void FakeServer::pushFrame(platform::WebSocketReport frame) {
    if (!socketOpen()) {
        throw std::logic_error("The event channel is not open");
    }
    mSocket.lock()->reports.push_back(std::move(frame));
}

bool FakeServer::socketOpen() const {
    const auto socket = mSocket.lock();
    return socket && socket->connected();
}

void FakeServer::dropSocket() {
    if (const auto socket = mSocket.lock()) {
        socket->close();
    }
}

platform::TransferId FakeServer::send(platform::HttpRequest request, platform::HttpListener listener) {
    const std::string* token = request.header("X-Auth-Token");
    mRequests.push_back(
        {pathOf(request.url), Value::parse(request.body).value_or(Value()), token ? *token : "", request});
    const Request& sent = mRequests.back();
    const std::uint32_t latency = latencyOf(sent);
    mTransfers[++mLastTransfer] = {sent, std::move(listener), now(), latency, wayThereOf(sent, latency)};
    return mLastTransfer;
}

void FakeServer::cancel(platform::TransferId transfer) {
    const auto found = mTransfers.find(transfer);
    if (found == mTransfers.end()) {
        return;
    }
    Transfer& dropped = found->second;
    if (dropped.latency > 0 || mHeldAnswers.contains(dropped.request.path)) {
        dropped.listener = nullptr;
    } else {
        mTransfers.erase(found);
    }
}

std::uint32_t FakeServer::latencyOf(const Request& request) {
    const auto own = mLatencies.find(request.path);
    return own == mLatencies.end() ? mLatency : own->second;
}

std::shared_ptr<platform::WebSocket> FakeServer::makeSocket(platform::WebSocketOptions options,
                                                            platform::WebSocketListener listener) {
    mSocketOptions = std::move(options);
    const auto socket = std::make_shared<Socket>(*this, std::move(listener));
    mSocket = socket;
    return socket;
}

bool FakeServer::deliver() {
    const bool answered = deliverAnswers();
    const auto socket = mSocket.lock();
    return (socket && socket->deliver()) || answered;
}

bool FakeServer::deliverAnswers() {
    std::vector<platform::TransferId> due;
    for (const auto& [id, transfer] : mTransfers) {
        if (!mHoldsAll && !mHeld.contains(transfer.request.path)) {
            due.push_back(id);
        }
    }
    bool moved = false;
    for (const platform::TransferId id : due) {
        // An earlier answer's callback may have cancelled it.
        moved |= mTransfers.contains(id) && advance(id);
    }
    return moved;
}

/// Lets the server act, and delivers the answer if it is due. False when neither happened.
bool FakeServer::advance(platform::TransferId id) {
    Transfer& transfer = mTransfers.at(id);
    const auto waited = static_cast<std::uint32_t>(now() - transfer.sentAt);
    const bool timesOut = waited >= transfer.request.http.stallTimeout.count();
    const bool acts = !transfer.response && waited >= transfer.wayThere;
    if (acts) {
        transfer.response = act(transfer.request);
    }
    if (timesOut) {
        transfer.response = lost("timed out");
    } else if (!transfer.response || waited < transfer.latency || mHeldAnswers.contains(transfer.request.path)) {
        return acts;
    }
    const Transfer ended = std::move(mTransfers.extract(id).mapped());
    if (ended.listener) {
        ended.listener(*ended.response);
    }
    return true;
}

HttpResponse FakeServer::act(const Request& request) {
    const auto script = mScripts.find(request.path);
    const Responder responder = script == mScripts.end() ? mOthers : script->second;
    HttpResponse response = responder(request);
    if (int& left = mAnswersToLose[request.path]; left > 0) {
        --left;
        return lost("connection lost");
    }
    return response;
}

void FakeServer::receiveFrame(const std::string& text) {
    mFrames.push_back(Value::parse(text).value_or(text));
    const SocketEvent event{mFrames.back()["ev"].toInt()};
    if (mOnFrame) {
        mOnFrame(text);
    } else if (event == SocketEvent::LOGIN || event == SocketEvent::PING) {
        push(event, true);
    }
}

} // namespace quellan::test
