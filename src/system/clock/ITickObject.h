#pragma once

namespace quellan {

/// Ticked about once a second while it is registered with the `ClockManager`.
class ITickObject {
public:
    virtual ~ITickObject() = default;
    virtual void tick() = 0;
};

} // namespace quellan
