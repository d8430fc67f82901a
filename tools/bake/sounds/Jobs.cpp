// Synthesises assets/sounds/*.sound as MP3: loops into "sound/", the short effects into the client.

#include <lame/lame.h>

#include <memory>
#include <stdexcept>

#include "bake/frame/Job.h"
#include "bake/sounds/Synthesiser.h"
#include "support/Bytes.h"

namespace quellan::bake::sounds {

namespace {

constexpr int KILOBITS = 128;
/// What the encoder may write beyond its bit rate.
constexpr size_t SPARE_BYTES = 16384;

/// The samples of a loop's other end that the encoder gets to hear on either side.
constexpr int OVERLAP = 2048;

Bytes encodeMp3(const Stereo& sound) {
    const std::unique_ptr<lame_global_flags, int (*)(lame_global_flags*)> encoder(lame_init(), lame_close);
    lame_set_in_samplerate(encoder.get(), SAMPLE_RATE);
    lame_set_out_samplerate(encoder.get(), SAMPLE_RATE);
    lame_set_brate(encoder.get(), KILOBITS);
    if (lame_init_params(encoder.get()) < 0) {
        throw std::runtime_error("cannot start the MP3 encoder");
    }

    Bytes bytes(sound[0].size() + SPARE_BYTES);
    const int room = static_cast<int>(bytes.size());
    const int body = lame_encode_buffer_ieee_float(encoder.get(), sound[0].data(), sound[1].data(),
                                                   static_cast<int>(sound[0].size()), bytes.data(), room);
    const int tail = body < 0 ? body : lame_encode_flush(encoder.get(), bytes.data() + body, room - body);
    if (tail < 0) {
        throw std::runtime_error("cannot encode the sound");
    }
    bytes.resize(static_cast<size_t>(body) + tail);
    // The first frame tells the decoder how much silence was added at either end, so that a loop has no gap.
    lame_get_lametag_frame(encoder.get(), bytes.data(), bytes.size());
    return bytes;
}

/// Has the decoder drop `count` more samples at either end, by the two 12-bit fields of the first frame's tag.
void trimEnds(Bytes& mp3, int count) {
    constexpr size_t TRIMS = 177;
    constexpr size_t CHECKSUM = 190;
    const int trims = (mp3[TRIMS] << 16 | mp3[TRIMS + 1] << 8 | mp3[TRIMS + 2]) + (count << 12 | count);
    for (size_t i = 0; i < 3; ++i) {
        mp3[TRIMS + i] = static_cast<uint8_t>(trims >> (16 - 8 * i));
    }
    unsigned crc = 0;
    for (size_t bit = 0; bit < 8 * CHECKSUM; ++bit) {
        crc = (crc >> 1) ^ ((crc ^ (mp3[bit / 8] >> bit % 8)) & 1 ? 0xA001 : 0);
    }
    mp3[CHECKSUM] = static_cast<uint8_t>(crc >> 8);
    mp3[CHECKSUM + 1] = static_cast<uint8_t>(crc);
}

/// An encoder smears the jump from silence to sound, which would tick at every repeat. So the jumps are moved outwards,
/// into samples that are never played.
Bytes encodeLoop(Stereo sound) {
    for (auto& track : sound) {
        const auto once = track;
        track.insert(track.begin(), once.end() - OVERLAP, once.end());
        track.insert(track.end(), once.begin(), once.begin() + OVERLAP);
    }
    Bytes mp3 = encodeMp3(sound);
    trimEnds(mp3, OVERLAP);
    return mp3;
}

void bakeSounds(Workbench& bench) {
    // One after the other: the encoder sets up tables that all its instances share.
    for (const Source& source : bench.readAll("sounds", ".sound")) {
        const Score score = Score::read(source);
        if (score.loop) {
            bench.write("sound/" + source.stem() + ".mp3", encodeLoop(synthesise(score)));
        } else {
            bench.write("embedded/sounds/" + source.stem() + ".mp3", encodeMp3(synthesise(score)));
        }
    }
}

} // namespace

void addJobs(JobList& jobs) {
    jobs.add({"sounds", {"sounds"}, bakeSounds});
}

} // namespace quellan::bake::sounds
