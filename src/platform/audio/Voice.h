#pragma once

#include "platform/audio/Sound.h"

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>

namespace quellan::platform {

/// The loudness of a voice and its place between the speakers.
struct SoundTransform {
    double volume = 1;
    double pan = 0; ///< -1 is left, 1 is right
};

/// One playing of a sound. The main thread steers it while the audio thread mixes it.
class Voice {
public:
    /// Plays the sound `loops` times, and at least once. Only the first run starts at the
    /// position, which is in milliseconds.
    Voice(std::shared_ptr<const Sound> sound, int loops, double position, SoundTransform transform);

    SoundTransform transform() const { return {mVolume, mPan}; }
    void setTransform(SoundTransform transform);
    double position() const { return mPosition; }
    void stop() { mEnded = true; }
    /// True once it has played to its end or was stopped.
    bool ended() const { return mEnded; }

    /// Adds the next stretch to interleaved stereo samples. For the mixer.
    void mixInto(std::span<float> output);

private:
    struct Gains {
        float left;
        float right;
    };

    bool openDecoder();
    std::size_t decode(std::span<std::int16_t> samples);
    Gains targetGains() const;
    void addSamples(std::span<const std::int16_t> samples, std::span<float> output);

    std::atomic<double> mVolume;
    std::atomic<double> mPan;
    std::atomic<double> mPosition;
    std::atomic<bool> mEnded = false;

    // The audio thread's own.
    std::shared_ptr<const Sound> mSound;
    std::unique_ptr<Mp3Decoder> mDecoder;
    int mRunsLeft;
    std::optional<Gains> mGains;
};

} // namespace quellan::platform
