#include "system/network/ServerManager.h"

#include <fmt/core.h>

#include <algorithm>
#include <string_view>
#include <utility>

#include "system/basic/UncaughtErrors.h"

namespace quellan {

Ref<NetRequest> BaseObject::call(std::string_view path, Value params, Method<NetRequest&> onSuccess,
                                 Method<NetRequest&> onFailure, Value additionalData, IRequestHandler* requestHandler,
                                 std::string_view serverUrl) {
    Ref<NetRequest> request = ServerManager::instance().call(
        path, std::move(params), {this, std::move(onSuccess)},
        onFailure ? RequestCallback(this, std::move(onFailure)) : defaultFailureCallback(), std::move(additionalData),
        requestHandler, serverUrl);
    // What a disposed object still sends goes out, though nobody hears the answer.
    if (valid()) {
        request->setOwner(*this);
        disposeWithThis(request);
    }
    return request;
}

Ref<NetRequest> ServerManager::call(std::string_view path, Value params, RequestCallback onSuccess,
                                    RequestCallback onFailure, Value additionalData, IRequestHandler* requestHandler,
                                    std::string_view serverUrl) {
    auto request =
        make<NetRequest>(++mLastRequestId, addressOf(path, serverUrl), std::move(params), std::move(onSuccess),
                         std::move(onFailure), std::move(additionalData), requestHandler);
    if (valid()) {
        mWaiting.push_back(request);
        startWaitingRequests();
    }
    return request;
}

void ServerManager::finishRequest(NetRequest& request) {
    if (request.error() == Errors::SERVICE_NOT_FOUND) {
        guarded([this] { dispatchSimpleXEvent(IO_ERROR); });
    }
    if (!request.readsOnly()) {
        // What its callback has asked for is awaited too.
        mAwaited = mLastRequestId;
        // A refusal is an answer: nothing has been done.
        mInDoubt = mInDoubt || request.error() == Errors::SERVICE_NOT_FOUND || isOvertaken(request);
    }
    releaseRequest(request);
    comeToRest();
}

void ServerManager::noteAct(const NetRequest& request) {
    mLatestAct = std::max(mLatestAct, request.turn());
}

bool ServerManager::isActing() const {
    const auto acts = [](const Ref<NetRequest>& request) {
        return !request->readsOnly() && request->errorCode() == NetRequest::NOT_ENDED;
    };
    return std::ranges::any_of(mInFlight, acts) || std::ranges::any_of(mWaiting, acts);
}

void ServerManager::catchUp() {
    mInDoubt = true;
    comeToRest();
}

void ServerManager::whenSettled(Callback<> callback) {
    mWaitingForRest.push_back(std::move(callback));
    comeToRest();
}

void ServerManager::comeToRest() {
    if (mInDoubt && !isActing()) {
        mInDoubt = false;
        guarded([this] { dispatchSimpleXEvent(CATCH_UP); });
        mAwaited = mLastRequestId;
    }
    while (!mWaitingForRest.empty() && settled()) {
        const Callback<> next = std::move(mWaitingForRest.front());
        mWaitingForRest.pop_front();
        guarded(next);
    }
}

void ServerManager::releaseRequest(NetRequest& request) {
    const auto isReleased = [&](const Ref<NetRequest>& held) { return held.refersTo(&request); };
    std::erase_if(mWaiting, isReleased);
    std::erase_if(mInFlight, isReleased);
    request.dispose();
    startWaitingRequests();
}

bool ServerManager::hasRequestsUpTo(int id) const {
    // They start in order, so the first in flight is the oldest of all.
    return !mInFlight.empty() && mInFlight.front()->id() <= id;
}

void ServerManager::onDispose() {
    killArray(mWaiting);
    killArray(mInFlight);
    XEventDispatcher::onDispose();
}

std::string ServerManager::addressOf(std::string_view path, std::string_view serverUrl) const {
    if (serverUrl == EXTERNAL_SERVER) {
        return std::string(path);
    }
    return fmt::format("{}/api/{}", serverUrl.empty() ? mGameServerUrl : serverUrl, path);
}

void ServerManager::startWaitingRequests() {
    while (mInFlight.size() < MAX_SIMULTANEOUS_REQUESTS && !mWaiting.empty() && !ObjectHeap::isShuttingDown()) {
        const Ref<NetRequest> oldest = std::move(mWaiting.front());
        mWaiting.pop_front();
        // An owner's requests go one by one; the slot of its first must not send off its last.
        if (oldest->ownerIsLeaving()) {
            continue;
        }
        mInFlight.push_back(oldest);
        oldest->load();
    }
}

} // namespace quellan
