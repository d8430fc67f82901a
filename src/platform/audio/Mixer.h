#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <mutex>
#include <span>
#include <vector>

#include "platform/audio/Voice.h"

namespace quellan::platform {

/// Adds up the playing voices for the sound device. Without an output it gives no voices, so that a machine without
/// sound runs silently. Only what repeats gets one while a device is wanted, and is heard once that is there.
class Mixer {
public:
    static constexpr std::size_t MAX_VOICES = 32;

    Mixer() = default;
    Mixer(const Mixer&) = delete;
    Mixer& operator=(const Mixer&) = delete;
    ~Mixer();

    /// Plays through the system's default device. False when there is none.
    bool openDevice();
    /// Opens the wanted device again when it was lost or had not been there. Call it now and then.
    void renewDevice();
    /// Gives voices without a device: they advance as the caller calls `mix`.
    void openManually() { mIsManual = true; }

    /// Null without an output, or while all voices are in use.
    std::shared_ptr<Voice> play(std::shared_ptr<const Sound> sound, int loops, double position,
                                SoundTransform transform);

    /// Writes the next stretch as interleaved stereo samples from -1 to 1.
    void mix(std::span<float> output);

private:
    void closeDevice();

    bool mIsManual = false;
    bool mWantsDevice = false;
    std::uint32_t mDevice = 0;
    std::mutex mMutex;
    std::vector<std::shared_ptr<Voice>> mVoices;
};

} // namespace quellan::platform
