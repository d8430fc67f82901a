/*
 * Mixes one playing of a sound into the output, block by block. mixInto opens the decoder once the
 * bytes are there, then lets decode fetch samples and handle the loops, and addSamples scale them
 * and add them to what is already in the output. The volume, pan, position and end flag are
 * atomics, through which another thread can steer and watch the voice without a lock.
 */
#include "platform/audio/Voice.h"

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <utility>

namespace quellan::platform {
namespace {

// Counts both channels, so a block is 512 stereo pairs. It must stay even, or a pair would be
// split between two blocks.
constexpr std::size_t BLOCK_SAMPLES = 1024;
constexpr float FULL_SCALE = 32768;

} // namespace

Voice::Voice(std::shared_ptr<const Sound> sound, int loops, double position, SoundTransform transform)
    : mVolume(transform.volume),
      mPan(transform.pan),
      mPosition(position),
      mSound(std::move(sound)),
      mRunsLeft(std::max(loops, 1)) {}

void Voice::setTransform(SoundTransform transform) {
    mVolume = transform.volume;
    mPan = transform.pan;
}

void Voice::mixInto(std::span<float> output) {
    // While the bytes are missing, the output stays untouched and the next call tries again.
    if (mEnded || (!mDecoder && !openDecoder())) {
        return;
    }
    std::array<std::int16_t, BLOCK_SAMPLES> block;
    while (!output.empty() && !mEnded) {
        const std::size_t count = decode(std::span(block).first(std::min(block.size(), output.size())));
        addSamples(std::span(block).first(count), output);
        output = output.subspan(count);
    }
    mPosition = mDecoder->position();
}

bool Voice::openDecoder() {
    Mp3Bytes bytes = mSound->bytes();
    if (!bytes) {
        return false;
    }
    mDecoder = Mp3Decoder::open(std::move(bytes));
    // Unlike missing bytes, bytes that do not open end the voice for good.
    if (!mDecoder) {
        mEnded = true;
        return false;
    }
    if (mPosition > 0) {
        mDecoder->seek(mPosition);
    }
    return true;
}

std::size_t Voice::decode(std::span<std::int16_t> samples) {
    std::size_t count = mDecoder->read(samples);
    // An empty read marks the end of a run. With two runs, the first one lowers the count to 1 and
    // rewinds, the second lowers it to 0 and ends the voice. If the read after a rewind is empty
    // too, the voice also ends, so a sound without samples cannot keep mixInto looping.
    if (count == 0 && --mRunsLeft > 0) {
        mDecoder->seek(0);
        count = mDecoder->read(samples);
    }
    if (count == 0) {
        mEnded = true;
    }
    return count;
}

Voice::Gains Voice::targetGains() const {
    const double volume = std::max(0.0, mVolume.load());
    const double pan = std::min(1.0, std::max(-1.0, mPan.load()));
    // Panning only weakens the far side: at volume 1, a pan of 0.5 gives 0.5 on the left and 1 on
    // the right, and the centre gives 1 on both.
    return {static_cast<float>(volume * std::min(1.0, 1 - pan)), static_cast<float>(volume * std::min(1.0, 1 + pan))};
}

void Voice::addSamples(std::span<const std::int16_t> samples, std::span<float> output) {
    // A change of volume is spread over the block, because a jump would click.
    const Gains to = targetGains();
    // The first block has no earlier gains and starts at its target without a ramp. Later ramps
    // start at the previous target, so the gain is continuous from block to block.
    const Gains from = mGains.value_or(to);
    mGains = to;
    for (std::size_t i = 0; i + 1 < samples.size(); i += Mp3Decoder::CHANNELS) {
        const float progress = static_cast<float>(i) / static_cast<float>(samples.size());
        output[i] += samples[i] / FULL_SCALE * (from.left + (to.left - from.left) * progress);
        output[i + 1] += samples[i + 1] / FULL_SCALE * (from.right + (to.right - from.right) * progress);
    }
}

} // namespace quellan::platform
