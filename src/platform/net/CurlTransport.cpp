#include "platform/net/CurlTransport.h"

#include "platform/net/CurlTransfer.h"
#include "platform/net/CurlWebSocket.h"

#include <algorithm>
#include <cstddef>
#include <map>
#include <utility>
#include <vector>

namespace quellan::platform {

namespace {

class CurlTransport : public Transport {
public:
    explicit CurlTransport(std::string trustedCertificates) : mTrustedCertificates(std::move(trustedCertificates)) {}

    TransferId send(HttpRequest request, HttpListener listener) override {
        auto transfer = std::make_unique<CurlTransfer>(mMulti, std::move(request), mTrustedCertificates);
        mTransfers[++mLastId] = {std::move(transfer), std::move(listener)};
        return mLastId;
    }

    void cancel(TransferId transfer) override { mTransfers.erase(transfer); }

    std::shared_ptr<WebSocket> makeSocket(WebSocketOptions options, WebSocketListener listener) override {
        auto socket = std::make_shared<CurlWebSocket>(std::move(options), std::move(listener), mTrustedCertificates);
        mSockets.push_back(socket);
        return socket;
    }

    void poll() override {
        if (!mTransfers.empty()) {
            advanceTransfers();
            reportEndedTransfers();
        }
        pollSockets();
    }

private:
    struct Entry {
        std::unique_ptr<CurlTransfer> transfer;
        HttpListener listener;
    };

    void advanceTransfers() {
        mMulti.perform();
        while (const CURLMsg* message = mMulti.nextEnded()) {
            for (auto& [id, entry] : mTransfers) {
                if (entry.transfer->handle() == message->easy_handle) {
                    entry.transfer->finish(message->data.result);
                }
            }
        }
        for (auto& [id, entry] : mTransfers) {
            entry.transfer->checkProgress();
        }
    }

    // Listeners change the table, so each round searches it afresh. What they send waits for the next poll.
    void reportEndedTransfers() {
        const TransferId newest = mLastId;
        const auto isDue = [newest](const auto& item) { return item.first <= newest && item.second.transfer->ended(); };
        for (auto due = std::ranges::find_if(mTransfers, isDue); due != mTransfers.end();
             due = std::ranges::find_if(mTransfers, isDue)) {
            const HttpResponse response = due->second.transfer->takeResponse();
            const HttpListener listener = std::move(due->second.listener);
            mTransfers.erase(due);
            if (listener) {
                listener(response);
            }
        }
    }

    void pollSockets() {
        std::erase_if(mSockets, [](const auto& socket) { return socket.expired(); });
        for (std::size_t i = 0; i < mSockets.size(); ++i) {
            if (const auto socket = mSockets[i].lock()) {
                socket->advance();
            }
            // Locked anew for each report, since a listener may drop its socket.
            while (const auto socket = mSockets[i].lock()) {
                if (!socket->reportNext()) {
                    break;
                }
            }
        }
    }

    std::string mTrustedCertificates;
    curl::Multi mMulti;
    std::map<TransferId, Entry> mTransfers;
    TransferId mLastId = 0;
    std::vector<std::weak_ptr<CurlWebSocket>> mSockets;
};

} // namespace

std::unique_ptr<Transport> makeCurlTransport(std::string trustedCertificates) {
    return std::make_unique<CurlTransport>(std::move(trustedCertificates));
}

} // namespace quellan::platform
