#include "support/Compression.h"

#include <libdeflate.h>

#include <algorithm>
#include <cstddef>
#include <memory>

#include "support/LargeBuffer.h"

namespace quellan {

Bytes compress(ByteView bytes, int level) {
    const std::unique_ptr<libdeflate_compressor, decltype(&libdeflate_free_compressor)> compressor(
        libdeflate_alloc_compressor(level), libdeflate_free_compressor);
    Bytes stream(libdeflate_zlib_compress_bound(compressor.get(), bytes.size()));
    stream.resize(libdeflate_zlib_compress(compressor.get(), bytes.data(), bytes.size(), stream.data(), stream.size()));
    return stream;
}

Bytes uncompress(ByteView stream, std::size_t sizeGuess, std::size_t limit) {
    const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> decompressor(
        libdeflate_alloc_decompressor(), libdeflate_free_decompressor);

    // The stream does not say how much it holds, so try with more room until it fits.
    for (std::size_t room = sizeGuess > 0 ? sizeGuess : stream.size() * 6 + 256;; room *= 4) {
        Bytes bytes = makeLargeBuffer(std::min(room, limit));
        std::size_t size = 0;
        const auto result = libdeflate_zlib_decompress(decompressor.get(), stream.data(), stream.size(), bytes.data(),
                                                       bytes.size(), &size);
        if (result == LIBDEFLATE_SUCCESS) {
            bytes.resize(size);
            return bytes;
        }
        if (result != LIBDEFLATE_INSUFFICIENT_SPACE) {
            throw FormatError("the compressed data is damaged");
        }
        if (room >= limit) {
            throw FormatError("the compressed data is too large");
        }
    }
}

} // namespace quellan
