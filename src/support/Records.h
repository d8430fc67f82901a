#pragma once

// Arrays of vertices and indices, which files hold exactly as they lie in memory.

#include <algorithm>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <span>
#include <type_traits>
#include <vector>

#include "support/Bytes.h"

namespace quellan {

static_assert(std::endian::native == std::endian::little, "vertex and index data are little-endian");

template <class Record>
ByteView recordBytes(const std::vector<Record>& records) {
    return {reinterpret_cast<const std::uint8_t*>(records.data()), records.size() * sizeof(Record)};
}

/// Copies the whole records out of the bytes, which need not be aligned; a rest is ignored.
template <class Record>
std::vector<Record> toRecords(ByteView bytes) {
    static_assert(std::is_trivially_copyable_v<Record>);
    std::vector<Record> records(bytes.size() / sizeof(Record));
    if (!records.empty()) {
        std::memcpy(records.data(), bytes.data(), records.size() * sizeof(Record));
    }
    return records;
}

/// Throws `FormatError` when an index names a vertex that is not there.
inline void checkIndices(std::span<const std::uint16_t> indices, std::size_t vertexCount) {
    if (!indices.empty() && std::ranges::max(indices) >= vertexCount) {
        throw FormatError("an index names a vertex that does not exist");
    }
}

} // namespace quellan
