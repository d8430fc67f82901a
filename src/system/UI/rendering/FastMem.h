#pragma once

#include <bit>
#include <cstddef>
#include <cstdint>
#include <cstring>

#include "support/Bytes.h"
#include "system/math/V3D.h"

namespace quellan {

/// A cursor that reads, writes and changes little-endian numbers in place, in one selected byte buffer. An access
/// outside the buffer, or without one, throws `std::out_of_range`. The "At" forms leave the cursor where it is.
class FastMem {
public:
    int position = 0; ///< in bytes

    /// The buffer must outlive its selection.
    void beginByteArray(Bytes& buffer) { mBuffer = &buffer; }
    /// The new buffer is all zeros, and lasts until the next one is made.
    Bytes& beginWithNewByteArray(std::size_t length);
    void endByteArray() { mBuffer = nullptr; }

    int readByte() { return readByteAt(advance(1)); }
    int readShort() { return readShortAt(advance(2)); }
    int readInt() { return readIntAt(advance(4)); }
    double readFloat() { return readFloatAt(advance(4)); }
    double readDouble() { return readDoubleAt(advance(8)); }
    V3D readV3D() { return readV3DAt(advance(12)); }
    int readByteAt(int offset) const { return load<std::uint8_t>(offset); }
    int readShortAt(int offset) const { return load<std::uint16_t>(offset); }
    int readIntAt(int offset) const { return load<std::int32_t>(offset); }
    double readFloatAt(int offset) const { return load<float>(offset); }
    double readDoubleAt(int offset) const { return load<double>(offset); }
    V3D readV3DAt(int offset) const;

    void writeByte(int value) { writeByteAt(advance(1), value); }
    void writeShort(int value) { writeShortAt(advance(2), value); }
    void writeInt(int value) { writeIntAt(advance(4), value); }
    void writeFloat(double value) { writeFloatAt(advance(4), value); }
    void writeDouble(double value) { writeDoubleAt(advance(8), value); }
    void writeV3D(const V3D& value) { writeV3DAt(advance(12), value); }
    void writeByteAt(int offset, int value) { store(offset, static_cast<std::uint8_t>(value)); }
    void writeShortAt(int offset, int value) { store(offset, static_cast<std::uint16_t>(value)); }
    void writeIntAt(int offset, int value) { store<std::int32_t>(offset, value); }
    void writeFloatAt(int offset, double value) { store(offset, static_cast<float>(value)); }
    void writeDoubleAt(int offset, double value) { store(offset, value); }
    void writeV3DAt(int offset, const V3D& value);

    void fillFloat(double value, int count);
    void addFloatAt(int offset, double value) { writeFloatAt(offset, readFloatAt(offset) + value); }
    void addV3DAt(int offset, const V3D& value) { writeV3DAt(offset, readV3DAt(offset) + value); }
    /// Returns the product.
    double mulFloatAt(int offset, double factor);
    /// Returns the former length.
    double normalizeV3DAt(int offset, V3D* result = nullptr);
    /// Takes the bytes off the front of `source`.
    void copyByteArray(ByteView& source, int count);

private:
    static_assert(std::endian::native == std::endian::little);

    int advance(int bytes) { return (position += bytes) - bytes; }
    std::uint8_t* at(int offset, std::size_t size) const;

    template <class T>
    T load(int offset) const {
        T value;
        std::memcpy(&value, at(offset, sizeof value), sizeof value);
        return value;
    }
    template <class T>
    void store(int offset, const T& value) {
        std::memcpy(at(offset, sizeof value), &value, sizeof value);
    }

    Bytes* mBuffer = nullptr;
    Bytes mOwnBuffer;
};

} // namespace quellan
