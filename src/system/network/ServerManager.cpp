#include "system/network/ServerManager.h"

#include <fmt/core.h>

#include <algorithm>
#include <string_view>
#include <utility>

#include "system/basic/UncaughtErrors.h"
#include "system/network/CopyKeeper.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

/// Pings are answered every few seconds, and without an event channel the player's record comes every ten.
constexpr int LONGEST_SILENCE_MS = 15'000;

} // namespace

Ref<NetRequest> BaseObject::call(std::string_view path, Value params, Method<NetRequest&> onSuccess,
                                 Method<NetRequest&> onFailure, Value additionalData, IRequestHandler* requestHandler,
                                 std::string_view serverUrl) {
    const RequestCallback whenUnheard = onFailure ? RequestCallback() : defaultFailureCallback();
    Ref<NetRequest> request =
        ServerManager::instance().call(path, std::move(params), {this, std::move(onSuccess)},
                                       onFailure ? RequestCallback(this, std::move(onFailure)) : whenUnheard,
                                       std::move(additionalData), requestHandler, serverUrl);
    if (whenUnheard) {
        request->keepAsking(); // It only tells the player, and the screen would stay empty.
    }
    // What a disposed object still sends goes out, though nobody hears the answer.
    if (valid()) {
        disposeWithThis(request);
    }
    return request;
}

Ref<NetRequest> ServerManager::call(std::string_view path, Value params, RequestCallback onSuccess,
                                    RequestCallback onFailure, Value additionalData, IRequestHandler* requestHandler,
                                    std::string_view serverUrl) {
    auto request =
        make<NetRequest>(++mLastRequestId, addressOf(path, serverUrl), RequestKind::of(path), std::move(params),
                         std::move(onSuccess), std::move(onFailure), std::move(additionalData), requestHandler);
    if (valid()) {
        if (requestHandler && isUnderWay(*request)) {
            request->waitForSame();
        }
        mRequests.push_back(request);
        startWaitingRequests();
    }
    return request;
}

/// Whether the same act was asked for before and has not ended yet, as by a press in a screen that is opened anew now.
bool ServerManager::isUnderWay(const NetRequest& act) const {
    const auto isSame = [&](const Ref<NetRequest>& other) {
        return other->state() != NetRequest::State::Ended && other->getFunctionName() == act.getFunctionName() &&
               other->params() == act.params();
    };
    const RequestKind kind = act.kind();
    return !kind.reads && !kind.sets && kind.copies != 0 && std::ranges::any_of(mRequests, isSame);
}

void ServerManager::startWaitingRequests() {
    using State = NetRequest::State;
    const auto holdsSlot = [](const Ref<NetRequest>& request) {
        return request->valid() && (request->state() == State::Sent || request->state() == State::Ended);
    };
    while (!ObjectHeap::isShuttingDown() && std::ranges::count_if(mRequests, holdsSlot) < MAX_SIMULTANEOUS_REQUESTS) {
        const Ref<NetRequest> next = nextRequest();
        if (!next) {
            return;
        }
        next->load();
    }
}

/// The oldest change, which the player waits for, or else the oldest question. Those that went unanswered come last,
/// and take turns.
NetRequest* ServerManager::nextRequest() const {
    const auto rank = [](const NetRequest& request) { return request.kind().reads + request.sends(); };
    NetRequest* next = nullptr;
    for (const Ref<NetRequest>& request : mRequests) {
        if (mayStart(*request) && (!next || rank(*request) < rank(*next))) {
            next = request;
        }
    }
    return next;
}

bool ServerManager::mayStart(const NetRequest& request) const {
    const auto holdsUp = [&](const Ref<NetRequest>& other) {
        // Values of one thing are set one by one, so that the last one made stays, even if an earlier one goes out
        // again.
        const bool setSame = request.kind().sets && other->getFunctionName() == request.getFunctionName() &&
                             other->params()["transporterId"] == request.params()["transporterId"];
        // So are unanswered questions asked again, since each may hold its slot for half a minute.
        const bool askAgain = request.wasRepeated() && other->wasRepeated();
        return other->state() == NetRequest::State::Sent && (setSame || askAgain);
    };
    return request.state() == NetRequest::State::Waiting && std::ranges::none_of(mRequests, holdsUp);
}

void ServerManager::finishRequest(NetRequest& request) {
    if (request.error() == Errors::SERVICE_NOT_FOUND) {
        guarded([this] { dispatchSimpleXEvent(IO_ERROR); });
    } else if (request.error() == Errors::UNAUTHORIZED) {
        guarded([this] { dispatchSimpleXEvent(UNAUTHORIZED); });
    }
    releaseRequest(request);
}

void ServerManager::releaseRequest(NetRequest& request) {
    request.dispose();
    const auto isReleased = [&](const Ref<NetRequest>& held) { return held.refersTo(&request); };
    if (!request.isUnheard() && std::erase_if(mRequests, isReleased) > 0) {
        addDelay(0, [] { CopyKeeper::instance().goOn(); }); // Somebody may have waited for it.
    }
    startWaitingRequests();
}

bool ServerManager::hasRequestsUpTo(int id) const {
    return std::ranges::any_of(mRequests, [id](const auto& request) {
        return request->valid() && request->id() <= id && !request->isHopeless();
    });
}

void ServerManager::noteSignOfLife() {
    const std::int64_t now = Utils::timer();
    mFirstSign = isSilent() ? now : mFirstSign;
    mLastSign = now;
}

std::int64_t ServerManager::aliveFor(std::int64_t since) const {
    return isSilent() || since < mFirstSign ? 0 : mLastSign - since;
}

bool ServerManager::isSilent() const {
    return Utils::timer() - mLastSign > LONGEST_SILENCE_MS;
}

void ServerManager::onDispose() {
    killArray(mRequests);
    XEventDispatcher::onDispose();
}

std::string ServerManager::addressOf(std::string_view path, std::string_view serverUrl) const {
    if (serverUrl == EXTERNAL_SERVER) {
        return std::string(path);
    }
    return fmt::format("{}/api/{}", serverUrl.empty() ? mGameServerUrl : serverUrl, path);
}

} // namespace quellan
