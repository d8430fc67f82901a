#pragma once

#include <stdexcept>
#include <string>
#include <utility>

#include "standin/wire/Codes.h"
#include "support/Value.h"

namespace quellan::standin {

/// Ends a request with an error envelope. A handler checks all it needs before it changes anything, and its message
/// never quotes what the client sent.
class Refusal : public std::runtime_error {
public:
    Refusal(Error error, const std::string& message, Value details = {})
        : std::runtime_error(message), mError(error), mDetails(std::move(details)) {}

    Value envelope() const { return {{"error", Value{{"code", mError}, {"message", what()}, {"msg", mDetails}}}}; }

private:
    Error mError;
    Value mDetails;
};

inline void require(bool condition, Error error, const char* message) {
    if (!condition) {
        throw Refusal(error, message);
    }
}

} // namespace quellan::standin
