#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

struct mpg123_handle_struct;

namespace quellan::platform {

using Mp3Bytes = std::shared_ptr<const std::vector<std::uint8_t>>;

/// Decodes an MP3 file in memory, piece by piece, to 16-bit stereo at the mixer's rate. The
/// encoder's padding is left out, so that a loop has no gap.
class Mp3Decoder {
public:
    static constexpr int SAMPLE_RATE = 44100;
    static constexpr int CHANNELS = 2;

    /// Null when the bytes are no MP3.
    static std::unique_ptr<Mp3Decoder> open(Mp3Bytes bytes);
    Mp3Decoder(const Mp3Decoder&) = delete;
    Mp3Decoder& operator=(const Mp3Decoder&) = delete;
    ~Mp3Decoder();

    /// Gives the number of samples written, which falls short only at the end of the sound.
    std::size_t read(std::span<std::int16_t> samples);
    void seek(double milliseconds);
    double position() const;

private:
    explicit Mp3Decoder(Mp3Bytes bytes);
    bool start();
    static long readBytes(void* decoder, void* target, std::size_t count);
    static long seekBytes(void* decoder, long offset, int origin);

    Mp3Bytes mBytes;
    std::size_t mOffset = 0;
    mpg123_handle_struct* mHandle;
};

} // namespace quellan::platform
