#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <vector>

#include "game/world/terrain/MapFile.h"
#include "system/clock/IClockObject.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

/// Reads a map file, one block per frame so that no frame has to parse the whole map. It signals its end by being
/// disposed, through the dispose queue; `error` then tells whether all went well.
class Load : public XEventDispatcher, public IClockObject {
public:
    /// Throws `FormatError`.
    static std::shared_ptr<const Bytes> inflate(ByteView file);
    /// Hands a block of the inflated file to its owner, and skips one of an unknown type. Throws `FormatError`.
    static void readBlock(const std::shared_ptr<const Bytes>& container, const MapBlock& block);

    /// The file is not needed once `make` has returned.
    explicit Load(ByteView file) : mFile(file) {}

    void update() override;

    /// What is wrong with the file; empty when nothing is.
    const std::string& error() const { return mError; }

protected:
    void setUp() override;

private:
    ByteView mFile;
    std::shared_ptr<const Bytes> mByteArray;
    std::vector<MapBlock> mTable;
    std::size_t mTableIdx = 0;
    std::string mError;
};

} // namespace quellan
