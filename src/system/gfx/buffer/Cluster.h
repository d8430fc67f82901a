#pragma once

#include <cstdint>
#include <optional>
#include <vector>

namespace quellan {

/// A block of entries that a `Cluster` has handed out.
struct Fragment {
    int start = 0;
    /// One past the last entry.
    int end = 0;
    /// Tells the block from a later one in the same place.
    std::uint64_t serial = 0;

    int size() const { return end - start; }
    bool operator==(const Fragment&) const = default;
};

/// A first-fit allocator over the entries of one buffer. Blocks never move.
class Cluster {
public:
    explicit Cluster(int entries) : mEntries(entries) {}

    /// Nothing when no gap is large enough.
    std::optional<Fragment> addBlock(int size);
    /// A block that it does not hold is ignored.
    void removeBlock(const Fragment& block);
    void reset() { mBlocks.clear(); }

    /// The end of the last block, or 0: as far as a draw has to go.
    int getEnd() const { return mBlocks.empty() ? 0 : mBlocks.back().end; }

private:
    int mEntries;
    std::uint64_t mLastSerial = 0;
    /// In order of position; what lies between them is free.
    std::vector<Fragment> mBlocks;
};

} // namespace quellan
