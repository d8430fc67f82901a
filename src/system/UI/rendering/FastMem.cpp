#include "system/UI/rendering/FastMem.h"

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <stdexcept>

namespace quellan {

Bytes& FastMem::beginWithNewByteArray(std::size_t length) {
    mOwnBuffer.assign(length, 0);
    beginByteArray(mOwnBuffer);
    return mOwnBuffer;
}

V3D FastMem::readV3DAt(int offset) const {
    const auto [x, y, z] = load<std::array<float, 3>>(offset);
    return {x, y, z};
}

void FastMem::writeV3DAt(int offset, const V3D& value) {
    store(offset, std::array{static_cast<float>(value.x), static_cast<float>(value.y), static_cast<float>(value.z)});
}

void FastMem::fillFloat(double value, int count) {
    for (int i = 0; i < count; ++i) {
        writeFloat(value);
    }
}

double FastMem::mulFloatAt(int offset, double factor) {
    const double product = readFloatAt(offset) * factor;
    writeFloatAt(offset, product);
    return product;
}

double FastMem::normalizeV3DAt(int offset, V3D* result) {
    const V3D vector = readV3DAt(offset);
    writeV3DAt(offset, vector.normalized());
    if (result) {
        *result = vector.normalized();
    }
    return vector.length();
}

void FastMem::copyByteArray(ByteView& source, int count) {
    const auto size = static_cast<std::size_t>(count);
    if (size > source.size()) {
        throw std::out_of_range("The source has too few bytes");
    }
    std::ranges::copy(source.first(size), at(advance(count), size));
    source = source.subspan(size);
}

std::uint8_t* FastMem::at(int offset, std::size_t size) const {
    if (!mBuffer || offset < 0 || static_cast<std::size_t>(offset) + size > mBuffer->size()) {
        throw std::out_of_range("The access lies outside the selected buffer");
    }
    return mBuffer->data() + offset;
}

} // namespace quellan
