/*
 * Renders a score into two tracks of samples, one for each channel, computed in parallel without
 * shared writes. In each track the notes are summed first, then echoes of that sum are added, and
 * only then are the peaks rounded off, since both earlier steps can push samples beyond 1.
 */
#include "bake/sounds/Synthesiser.h"

#include <cmath>
#include <numbers>

#include "bake/frame/Parallel.h"
#include "bake/toolbox/Color.h"
#include "bake/toolbox/Noise.h"

namespace quellan::bake::sounds {

namespace {

using std::numbers::pi;
using Track = std::vector<float>;

constexpr double STRIKE_SECONDS = 0.004;
constexpr double FINAL_FADE_SECONDS = 0.02;
constexpr int ECHOES = 5;
/// The right channel is a little sharp and echoes later, which makes the sound wide.
constexpr std::array DETUNE{0.9992, 1.0008};
constexpr std::array ECHO_STRETCH{1.0, 1.33};

size_t samplesOf(double seconds) {
    return static_cast<size_t>(seconds * SAMPLE_RATE);
}

// Progress runs from 0 towards 1 over the note. The swell is a raised cosine, 0 at the ends and 1
// halfway. The struck shape rises within a fixed time in seconds, however long the note; its last
// factor brings it to zero, where the exponential alone would stop at about 0.018.
double envelope(const Note& note, double progress) {
    if (note.voice == Voice::Pad || note.voice == Voice::Wind) {
        return 0.5 - 0.5 * std::cos(2 * pi * progress);
    }
    return smoothStep(0, STRIKE_SECONDS, progress * note.length) * std::exp(-4 * progress) * (1 - progress);
}

double wave(Voice voice, double cycles, double progress, const Noise& noise) {
    const double phase = 2 * pi * cycles;
    switch (voice) {
        case Voice::Bell:
            return std::sin(phase) + 0.3 * std::exp(-6 * progress) * std::sin(2 * phase) +
                   0.1 * std::exp(-14 * progress) * std::sin(4.02 * phase);
        case Voice::Blip:
            return std::sin(phase) + 0.12 * std::sin(3 * phase);
        case Voice::Pad:
            // The first two partials lie so close that they beat slowly: at 440 Hz, about 1.3
            // times a second.
            return 0.6 * std::sin(phase) + 0.35 * std::sin(1.003 * phase) + 0.16 * std::sin(1.998 * phase) +
                   0.05 * std::sin(3.002 * phase);
        case Voice::Wind:
            return 2 * noise.fractal(cycles / 2, 0.5, 4, 0.6);
    }
    return 0;
}

/// Adds to a sample; past the end, a loop wraps round and any other sound drops it.
void addAt(Track& track, size_t index, double value, bool loop) {
    // The modulo needs a track that is not empty, which the minimum length in Score::read ensures.
    if (loop || index < track.size()) {
        track[index % track.size()] += static_cast<float>(value);
    }
}

void play(const Note& note, int channel, const Noise& noise, bool loop, Track& track) {
    const size_t count = samplesOf(note.length);
    double cycles = 0;
    for (size_t i = 0; i < count; ++i) {
        const double progress = static_cast<double>(i) / static_cast<double>(count);
        const double value = note.level * envelope(note, progress) * wave(note.voice, cycles, progress, noise);
        addAt(track, samplesOf(note.start) + i, value, loop);
        // Summing the cycles sample by sample keeps the phase continuous while the pitch glides.
        cycles += mix(note.pitch, note.endPitch, progress) * DETUNE[channel] / SAMPLE_RATE;
    }
}

void addEchoes(const Score& score, int channel, Track& track) {
    // Echoes are taken from this copy; reading the track itself would echo the echoes already
    // added.
    const Track dry = track;
    const size_t delay = samplesOf(score.echoDelay * ECHO_STRETCH[channel]);
    for (int echo = 1; echo <= ECHOES; ++echo) {
        // A level of 0.5 gives 0.5, 0.25, 0.125 and so on; the default of 0 adds nothing.
        const double level = std::pow(score.echoLevel, echo);
        for (size_t i = 0; i < dry.size(); ++i) {
            addAt(track, i + delay * echo, dry[i] * level, score.loop);
        }
    }
}

/// Rounds off peaks instead of clipping them, and ends a single sound in silence.
void finish(bool loop, Track& track) {
    for (size_t i = 0; i < track.size(); ++i) {
        // Zero at the last sample, so the fade ends in full silence.
        const double secondsLeft = static_cast<double>(track.size() - 1 - i) / SAMPLE_RATE;
        track[i] =
            static_cast<float>(std::tanh(track[i]) * (loop ? 1 : smoothStep(0, FINAL_FADE_SECONDS, secondsLeft)));
    }
}

} // namespace

Stereo synthesise(const Score& score) {
    Stereo stereo;
    parallelFor(static_cast<int>(stereo.size()), [&](int channel) {
        Track& track = stereo[channel];
        track.resize(samplesOf(score.length));
        // Left notes get the seeds 2, 4, 6 and right ones 3, 5, 7, so no two share their noise,
        // yet every bake repeats it.
        auto seed = static_cast<uint32_t>(channel);
        for (const Note& note : score.notes) {
            play(note, channel, Noise(seed += 2), score.loop, track);
        }
        addEchoes(score, channel, track);
        finish(score.loop, track);
    });
    return stereo;
}

} // namespace quellan::bake::sounds
