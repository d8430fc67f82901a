/*
 * Decodes MP3 bytes held in memory through libmpg123. A handle opened with start draws its input
 * from readBytes and seekBytes, which walk mBytes by the cursor mOffset. read, seek and position
 * then talk to the handle alone, which calls back for input as it needs it. They need a started
 * handle, and open hands out a decoder only when start has succeeded.
 */
#include "platform/audio/Mp3Decoder.h"

#include <mpg123.h>

#include <algorithm>
#include <cstdio>
#include <utility>

namespace quellan::platform {

std::unique_ptr<Mp3Decoder> Mp3Decoder::open(Mp3Bytes bytes) {
    std::unique_ptr<Mp3Decoder> decoder(new Mp3Decoder(std::move(bytes)));
    return decoder->start() ? std::move(decoder) : nullptr;
}

Mp3Decoder::Mp3Decoder(Mp3Bytes bytes) : mBytes(std::move(bytes)), mHandle(mpg123_new(nullptr, nullptr)) {}

Mp3Decoder::~Mp3Decoder() {
    mpg123_delete(mHandle);
}

bool Mp3Decoder::start() {
    if (!mHandle || !mBytes) {
        return false;
    }
    // The parameters, the output format and the reader callbacks must all be in place before the
    // handle is opened, since opening already reads input through them.
    mpg123_param(mHandle, MPG123_ADD_FLAGS, MPG123_QUIET | MPG123_GAPLESS | MPG123_FORCE_STEREO | MPG123_SKIP_ID3V2, 0);
    mpg123_param(mHandle, MPG123_FORCE_RATE, SAMPLE_RATE, 0);
    // Clearing the accepted formats and then allowing a single one forces the output that read
    // relies on: interleaved 16-bit stereo.
    mpg123_format_none(mHandle);
    mpg123_format(mHandle, SAMPLE_RATE, MPG123_STEREO, MPG123_ENC_SIGNED_16);
    mpg123_replace_reader_handle(mHandle, &readBytes, &seekBytes, nullptr);
    return mpg123_open_handle(mHandle, this) == MPG123_OK &&
           mpg123_getformat(mHandle, nullptr, nullptr, nullptr) == MPG123_OK;
}

std::size_t Mp3Decoder::read(std::span<std::int16_t> samples) {
    std::size_t filled = 0;
    int result = MPG123_OK;
    // MPG123_NEW_FORMAT is a notice, not an error, and may come without any data, so reading goes
    // on after it. The end of the stream or an error leaves the loop with what was filled so far.
    while (filled < samples.size() && (result == MPG123_OK || result == MPG123_NEW_FORMAT)) {
        const std::span rest = samples.subspan(filled);
        std::size_t bytes = 0;
        result = mpg123_read(mHandle, rest.data(), rest.size_bytes(), &bytes);
        filled += bytes / sizeof(std::int16_t);
    }
    return filled;
}

void Mp3Decoder::seek(double milliseconds) {
    // mpg123 counts a left and right pair as one sample here, so 500 ms becomes 22050. Negative
    // times go to the start.
    mpg123_seek(mHandle, static_cast<off_t>(std::max(0.0, milliseconds) * SAMPLE_RATE / 1000), SEEK_SET);
}

double Mp3Decoder::position() const {
    return static_cast<double>(std::max<off_t>(0, mpg123_tell(mHandle))) * 1000 / SAMPLE_RATE;
}

long Mp3Decoder::readBytes(void* decoder, void* target, std::size_t count) {
    auto& self = *static_cast<Mp3Decoder*>(decoder);
    // At the end of the bytes the count becomes 0, which mpg123 takes as the end of the file. The
    // subtraction cannot wrap, because seekBytes keeps mOffset within the size.
    count = std::min(count, self.mBytes->size() - self.mOffset);
    std::copy_n(self.mBytes->data() + self.mOffset, count, static_cast<std::uint8_t*>(target));
    self.mOffset += count;
    return static_cast<long>(count);
}

long Mp3Decoder::seekBytes(void* decoder, long offset, int origin) {
    auto& self = *static_cast<Mp3Decoder*>(decoder);
    const auto size = static_cast<long>(self.mBytes->size());
    if (origin == SEEK_CUR) {
        offset += static_cast<long>(self.mOffset);
    } else if (origin == SEEK_END) {
        offset += size;
    }
    // An offset equal to the size is allowed, as seeking to the end needs it. A refused seek
    // leaves mOffset unchanged.
    if (offset < 0 || offset > size) {
        return -1;
    }
    self.mOffset = static_cast<std::size_t>(offset);
    return offset;
}

} // namespace quellan::platform
