#pragma once

#include <optional>

#include "platform/gpu/GpuContext.h"

namespace quellan::platform {

/// Remembers GL's fixed-function state, and sends only what differs from it.
class GlDrawState {
public:
    void apply(const DrawState& wanted);

private:
    template <typename... Fields>
    bool differs(const DrawState& wanted, Fields... fields) const {
        return !mSent || (((*mSent).*fields != wanted.*fields) || ...);
    }

    std::optional<DrawState> mSent;
};

} // namespace quellan::platform
