#pragma once

#include "support/Bytes.h"

namespace quellan {

/// An object that has its place in a block of the map file.
class IReadWrite {
public:
    virtual ~IReadWrite() = default;

    virtual void write(ByteWriter& out) const = 0;
    /// Leaves the reader behind the object's data. Throws `FormatError` when the data is unsound.
    virtual void read(ByteReader& in) = 0;
};

} // namespace quellan
