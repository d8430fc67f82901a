#pragma once

#include <string_view>

namespace quellan {

/// The kinds of record that the client sends to the server's log.
enum class ClientLogType { EXCEPTION = 1, GPU_CONTEXT_INIT = 2 };

constexpr std::string_view enumName(ClientLogType type) {
    return type == ClientLogType::EXCEPTION ? "EXCEPTION" : "GPU_CONTEXT_INIT";
}

} // namespace quellan
