#include "system/network/ServerManager.h"

#include <fmt/core.h>

#include <algorithm>
#include <string_view>
#include <utility>

#include "system/basic/UncaughtErrors.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr int LONGEST_EVENT_DELAY_MS = 5000;

} // namespace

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
        make<NetRequest>(++mLastRequestId, addressOf(path, serverUrl), RequestKind::of(path), std::move(params),
                         std::move(onSuccess), std::move(onFailure), std::move(additionalData), requestHandler);
    if (!request->kind().reads()) {
        mLatestChange = request->id();
    } else if (mFollowing) {
        request->insist();
    }
    if (valid()) {
        mRequests.push_back(request);
        startWaitingRequests();
    }
    return request;
}

void ServerManager::startWaitingRequests() {
    using State = NetRequest::State;
    const auto holdsSlot = [](const Ref<NetRequest>& request) {
        return request->valid() && (request->state() == State::Sent || request->state() == State::Ended);
    };
    // An owner's requests go one by one; the slot of its first must not send off its last.
    const auto mayStart = [](const Ref<NetRequest>& request) {
        return request->state() == State::Waiting && !request->ownerIsLeaving();
    };
    while (!ObjectHeap::isShuttingDown() && std::ranges::count_if(mRequests, holdsSlot) < MAX_SIMULTANEOUS_REQUESTS) {
        const auto oldest = std::ranges::find_if(mRequests, mayStart);
        if (oldest == mRequests.end()) {
            return;
        }
        const Ref<NetRequest> next = *oldest;
        next->load();
    }
}

void ServerManager::finishRequest(NetRequest& request) {
    if (request.error() == Errors::SERVICE_NOT_FOUND) {
        guarded([this] { dispatchSimpleXEvent(IO_ERROR); });
    }
    releaseRequest(request);
}

void ServerManager::releaseRequest(NetRequest& request) {
    request.dispose();
    const bool wasOpen = request.state() != NetRequest::State::Ended;
    const auto isReleased = [&](const Ref<NetRequest>& held) { return held.refersTo(&request); };
    if (!request.isUnheard() && std::erase_if(mRequests, isReleased) > 0 && wasOpen) {
        addDelay(0, &ServerManager::comeToRest); // Somebody may have waited for it.
    }
    startWaitingRequests();
}

bool ServerManager::hasRequestsUpTo(int id) const {
    return std::ranges::any_of(mRequests,
                               [id](const auto& request) { return request->valid() && request->id() <= id; });
}

void ServerManager::overtakeAll(unsigned copies) {
    for (const Ref<NetRequest>& request : mRequests) {
        request->overtake(copies);
    }
}

void ServerManager::noteRead(unsigned copies) {
    for (const Ref<NetRequest>& request : mRequests) {
        if (!request->kind().reads()) {
            request->overtake(copies);
        }
    }
}

void ServerManager::noteChange(unsigned copies) {
    mLatelyChanged = copies | (hasLatelyChanged(Copies::ALL) ? mLatelyChanged : 0);
    mLastChange = Utils::timer();
    overtakeAll(copies);
}

void ServerManager::hear(unsigned copies) {
    overtakeAll(copies);
    if (hasLatelyChanged(copies)) {
        doubt(copies);
    }
}

bool ServerManager::hasLatelyChanged(unsigned copies) const {
    return (mLatelyChanged & copies) != 0 && Utils::timer() - mLastChange < LONGEST_EVENT_DELAY_MS;
}

void ServerManager::keepCopy(unsigned copies, Callback<> fetch) {
    const Keeper keeper{copies, std::move(fetch)};
    if (std::ranges::find(mKeepers, keeper) == mKeepers.end()) {
        mKeepers.push_back(keeper);
    }
}

void ServerManager::catchUp(unsigned copies) {
    overtakeAll(copies);
    doubt(copies);
    comeToRest();
}

void ServerManager::whenSettled(unsigned copies, Callback<> callback) {
    mWaitingForRest.push_back({copies, std::move(callback)});
    comeToRest();
}

unsigned ServerManager::changingCopies() const {
    unsigned copies = 0;
    for (const Ref<NetRequest>& request : mRequests) {
        const bool isOpen =
            request->state() != NetRequest::State::Ended && request->state() != NetRequest::State::Unclear;
        copies |= isOpen && request->matters() ? request->kind().copies : 0;
    }
    return copies;
}

unsigned ServerManager::unsettledCopies() const {
    unsigned copies = mDoubted | changingCopies();
    for (const Ref<NetRequest>& request : mRequests) {
        copies |= request->state() == NetRequest::State::Unclear ? request->kind().copies : 0;
    }
    return copies;
}

void ServerManager::comeToRest() {
    while (valid() && takeStepToRest()) {
    }
}

/// Each step may bring about requests, or the end of some.
bool ServerManager::takeStepToRest() {
    if (const unsigned due = mDoubted & ~changingCopies()) {
        mDoubted &= ~due;
        fetchAnew(due);
        return true;
    }
    const unsigned unknown = mDoubted | changingCopies();
    const auto cleared = std::ranges::find_if(mRequests, [unknown](const Ref<NetRequest>& request) {
        return request->state() == NetRequest::State::Unclear && (request->kind().copies & unknown) == 0;
    });
    if (cleared != mRequests.end()) {
        const Ref<NetRequest> request = *cleared;
        request->finish();
        return true;
    }
    const auto next =
        std::ranges::find_if(mWaitingForRest, [this](const Keeper& waiting) { return settled(waiting.copies); });
    if (next != mWaitingForRest.end()) {
        const Callback<> callback = std::move(next->fetch);
        mWaitingForRest.erase(next);
        guarded(callback);
        return true;
    }
    return false;
}

void ServerManager::fetchAnew(unsigned copies) {
    std::erase_if(mKeepers, [](const Keeper& keeper) { return !keeper.fetch; });
    const std::vector<Keeper> keepers = mKeepers;
    for (const Keeper& keeper : keepers) {
        if ((keeper.copies & copies) != 0) {
            follow(keeper.fetch);
        }
    }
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
