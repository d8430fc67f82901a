#include "system/network/OpenRequests.h"

#include <algorithm>
#include <utility>

#include "system/network/NetRequest.h"

namespace quellan {
namespace {

bool isOpen(const Weak<NetRequest>& request) {
    return request && request->errorCode() == NetRequest::NOT_ENDED;
}

} // namespace

void OpenRequests::add(NetRequest& request) {
    std::erase_if(mRequests, [](const Weak<NetRequest>& held) { return !isOpen(held); });
    mRequests.emplace_back(&request);
    // Sent after the request's callback, so whatever that asks for next is open by then.
    registerXEventListener(request, NetRequest::RESPONSE_EVENT, &OpenRequests::serveWaiting);
}

bool OpenRequests::any() const {
    return std::ranges::any_of(mRequests, isOpen);
}

void OpenRequests::whenNone(Callback<> callback) {
    mWaiting.push_back(std::move(callback));
    serveWaiting();
}

void OpenRequests::serveWaiting() {
    while (!mWaiting.empty() && !any()) {
        const Callback<> next = std::move(mWaiting.front());
        mWaiting.pop_front();
        next();
    }
}

} // namespace quellan
