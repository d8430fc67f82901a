#include "platform/net/WebSocketFraming.h"

#include "platform/crypto/SystemRandom.h"

#include <wslay/wslay.h>

#include <cstddef>
#include <cstdint>
#include <new>

namespace quellan::platform {

struct WebSocketFraming::Callbacks {
    static WebSocketFraming& framing(void* self) { return *static_cast<WebSocketFraming*>(self); }

    static ssize_t read(wslay_event_context_ptr context, std::uint8_t* buffer, std::size_t size, int, void* self) {
        std::string_view& input = framing(self).mInput;
        if (input.empty()) {
            wslay_event_set_error(context, WSLAY_ERR_WOULDBLOCK);
            return -1;
        }
        const std::size_t count = input.copy(reinterpret_cast<char*>(buffer), size);
        input.remove_prefix(count);
        return static_cast<ssize_t>(count);
    }

    static ssize_t write(wslay_event_context_ptr, const std::uint8_t* data, std::size_t size, int, void* self) {
        framing(self).mOutput->append(reinterpret_cast<const char*>(data), size);
        return static_cast<ssize_t>(size);
    }

    static int makeMask(wslay_event_context_ptr, std::uint8_t* buffer, std::size_t size, void*) {
        randomBytes(size).copy(reinterpret_cast<char*>(buffer), size);
        return 0;
    }

    static void onMessage(wslay_event_context_ptr, const wslay_event_on_msg_recv_arg* message, void* self) {
        if (wslay_is_ctrl_frame(message->opcode)) {
            return;
        }
        using Kind = WebSocketReport::Kind;
        framing(self).mReports.push_back({message->opcode == WSLAY_TEXT_FRAME ? Kind::Text : Kind::Binary,
                                          std::string(message->msg, message->msg + message->msg_length)});
    }
};

WebSocketFraming::WebSocketFraming(std::size_t maxMessageBytes, std::deque<WebSocketReport>& reports)
    : mReports(reports) {
    wslay_event_callbacks callbacks{};
    callbacks.recv_callback = &Callbacks::read;
    callbacks.send_callback = &Callbacks::write;
    callbacks.genmask_callback = &Callbacks::makeMask;
    callbacks.on_msg_recv_callback = &Callbacks::onMessage;
    if (wslay_event_context_client_init(&mContext, &callbacks, this) != 0) {
        throw std::bad_alloc();
    }
    wslay_event_config_set_max_recv_msg_length(mContext, maxMessageBytes);
}

WebSocketFraming::~WebSocketFraming() {
    wslay_event_context_free(mContext);
}

void WebSocketFraming::receive(std::string_view bytes) {
    mInput = bytes;
    while (!mInput.empty() && wslay_event_want_read(mContext)) {
        if (wslay_event_recv(mContext) != 0) {
            wslay_event_shutdown_read(mContext);
        }
    }
    mInput = {};
}

void WebSocketFraming::queueMessage(std::string_view payload, bool isText) {
    const wslay_event_msg message{static_cast<std::uint8_t>(isText ? WSLAY_TEXT_FRAME : WSLAY_BINARY_FRAME),
                                  reinterpret_cast<const std::uint8_t*>(payload.data()), payload.size()};
    wslay_event_queue_msg(mContext, &message);
}

void WebSocketFraming::queueClose() {
    wslay_event_queue_close(mContext, WSLAY_CODE_NORMAL_CLOSURE, nullptr, 0);
}

void WebSocketFraming::takeOutput(std::string& output) {
    mOutput = &output;
    wslay_event_send(mContext);
    mOutput = nullptr;
}

bool WebSocketFraming::closedByServer() const {
    return wslay_event_get_close_received(mContext) != 0;
}

bool WebSocketFraming::broken() const {
    return !wslay_event_want_read(mContext) && !closedByServer();
}

} // namespace quellan::platform
