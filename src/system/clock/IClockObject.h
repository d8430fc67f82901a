#pragma once

namespace quellan {

/// Updated once a frame while it is registered with the `ClockManager`.
class IClockObject {
public:
    virtual ~IClockObject() = default;
    virtual void update() = 0;
};

} // namespace quellan
