#pragma once

namespace quellan {

/// How far a load has come.
class ILoadProgress {
public:
    virtual ~ILoadProgress() = default;

    virtual int getLoadedBytes() const = 0;
    /// 0 while it is not known.
    virtual int getTotalBytes() const = 0;
};

} // namespace quellan
