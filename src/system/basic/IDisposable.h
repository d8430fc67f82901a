#pragma once

namespace quellan {

/// The contract of everything that holds resources. `BaseObject` implements it for all the others.
class IDisposable {
public:
    virtual ~IDisposable() = default;

    virtual bool valid() const = 0;
    virtual void dispose() = 0;
};

} // namespace quellan
