#pragma once

// Checked reading and writing of binary data.

#include <algorithm>
#include <array>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <span>
#include <stdexcept>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace quellan {

using Bytes = std::vector<std::uint8_t>;
using ByteView = std::span<const std::uint8_t>;

inline ByteView asBytes(std::string_view text) {
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

inline std::string_view asText(ByteView bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

/// Data from outside is not what its format demands. Readers throw it; whoever knows the file's name catches it.
class FormatError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

template <class T>
concept Scalar = std::is_arithmetic_v<T> && !std::is_same_v<T, bool>;

/// Reads from bytes that it does not own, and throws `FormatError` rather than go past their end.
class ByteReader {
public:
    ByteReader(ByteView bytes, std::endian order) : mBytes(bytes), mOrder(order) {}

    std::size_t position() const { return mPosition; }
    std::size_t size() const { return mBytes.size(); }
    std::size_t remaining() const { return mBytes.size() - mPosition; }

    void seek(std::size_t position) {
        if (position > mBytes.size()) {
            throw FormatError("an offset lies outside the data");
        }
        mPosition = position;
    }

    /// Checks a count from the data before anything is allocated for it, and returns it.
    std::size_t checkCount(std::int64_t count, std::size_t bytesEach) const {
        if (count < 0 || static_cast<std::size_t>(count) > remaining() / std::max<std::size_t>(bytesEach, 1)) {
            throw FormatError("a count exceeds the data");
        }
        return static_cast<std::size_t>(count);
    }

    ByteView readBytes(std::size_t count) {
        if (count > remaining()) {
            throw FormatError("the data ends too early");
        }
        mPosition += count;
        return mBytes.subspan(mPosition - count, count);
    }

    template <Scalar T>
    T read() {
        std::array<std::uint8_t, sizeof(T)> raw;
        std::copy_n(readBytes(sizeof(T)).data(), sizeof(T), raw.data());
        if (mOrder != std::endian::native) {
            std::reverse(raw.begin(), raw.end());
        }
        return std::bit_cast<T>(raw);
    }

    /// A text behind its 16-bit length in bytes.
    std::string_view readText() { return asText(readBytes(read<std::uint16_t>())); }

private:
    ByteView mBytes;
    std::endian mOrder;
    std::size_t mPosition = 0;
};

/// Appends to a buffer of its own; the counterpart of `ByteReader`.
class ByteWriter {
public:
    explicit ByteWriter(std::endian order) : mOrder(order) {}

    std::size_t size() const { return mBytes.size(); }
    const Bytes& bytes() const { return mBytes; }
    Bytes take() { return std::move(mBytes); }

    void writeBytes(ByteView bytes) { mBytes.insert(mBytes.end(), bytes.begin(), bytes.end()); }

    /// The type is always spelt out, `write<std::uint16_t>(count)`, so that the format can be read off the code.
    template <Scalar T>
    void write(std::type_identity_t<T> value) {
        writeBytes(encode(value));
    }

    /// Fills in a value, such as a length, whose place was written earlier.
    template <Scalar T>
    void overwrite(std::size_t position, std::type_identity_t<T> value) {
        for (const std::uint8_t byte : encode(value)) {
            mBytes.at(position++) = byte;
        }
    }

    void writeText(std::string_view text) {
        if (text.size() > UINT16_MAX) {
            throw FormatError("a text is too long for its length field");
        }
        write<std::uint16_t>(static_cast<std::uint16_t>(text.size()));
        writeBytes(asBytes(text));
    }

private:
    template <Scalar T>
    std::array<std::uint8_t, sizeof(T)> encode(T value) const {
        auto raw = std::bit_cast<std::array<std::uint8_t, sizeof(T)>>(value);
        if (mOrder != std::endian::native) {
            std::reverse(raw.begin(), raw.end());
        }
        return raw;
    }

    Bytes mBytes;
    std::endian mOrder;
};

} // namespace quellan
