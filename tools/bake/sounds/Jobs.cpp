// Synthesises assets/sounds/*.sound as MP3: loops into "sound/", the short effects into the client.

#include <lame/lame.h>

#include "bake/frame/Job.h"
#include "bake/sounds/Synthesiser.h"
#include "support/Bytes.h"

namespace quellan::bake::sounds {

namespace {

constexpr int KILOBITS = 128;
/// What the encoder may write beyond its bit rate.
constexpr size_t SPARE_BYTES = 16384;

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
    bytes.resize(static_cast<size_t>(body + tail));
    // The first frame tells the decoder how much silence was added at either end, so that a loop has no gap.
    lame_get_lametag_frame(encoder.get(), bytes.data(), bytes.size());
    return bytes;
}

void bakeSounds(Workbench& bench) {
    // One after the other: the encoder sets up tables that all its instances share.
    for (const Source& source : bench.readAll("sounds", ".sound")) {
        const Score score = Score::read(source);
        bench.write((score.loop ? "sound/" : "embedded/sounds/") + source.stem() + ".mp3",
                    encodeMp3(synthesise(score)));
    }
}

} // namespace

void addJobs(JobList& jobs) {
    jobs.add({"sounds", {"sounds"}, bakeSounds});
}

} // namespace quellan::bake::sounds
