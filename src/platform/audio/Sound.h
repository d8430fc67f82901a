#pragma once

#include "platform/audio/Mp3Decoder.h"

#include <cstdint>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

namespace quellan::platform {

/// An MP3 file that can be played. It may be played before its bytes have arrived: its voices then
/// wait in silence. Safe to share with the audio thread.
class Sound {
public:
    Sound() = default;
    explicit Sound(Mp3Bytes bytes) { deliver(std::move(bytes)); }

    /// Ends the wait. Null stands for a file that could not be fetched.
    void deliver(Mp3Bytes bytes) {
        const std::scoped_lock lock(mMutex);
        mBytes = bytes ? std::move(bytes) : std::make_shared<const std::vector<std::uint8_t>>();
    }

    /// Null while the file is on its way.
    Mp3Bytes bytes() const {
        const std::scoped_lock lock(mMutex);
        return mBytes;
    }

private:
    mutable std::mutex mMutex;
    Mp3Bytes mBytes;
};

} // namespace quellan::platform
