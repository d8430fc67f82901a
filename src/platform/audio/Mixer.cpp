/*
 * Mixes the playing voices into the buffers that SDL asks for on its own audio thread, while
 * `play` adds voices from the caller's. `mMutex` guards the list of voices between the two. Each
 * open device holds one start of SDL's audio subsystem, which is given back when the device closes
 * or fails to open.
 */
#include "platform/audio/Mixer.h"

#include <SDL.h>

#include <algorithm>
#include <cstddef>
#include <memory>
#include <mutex>
#include <span>
#include <utility>

namespace quellan::platform {
namespace {

constexpr Uint16 BUFFER_FRAMES = 1024;

void fillDeviceBuffer(void* mixer, Uint8* buffer, int bytes) {
    static_cast<Mixer*>(mixer)->mix(
        {reinterpret_cast<float*>(buffer), static_cast<std::size_t>(bytes) / sizeof(float)});
}

/// Unlike an attempt to open one, this is quick and prints nothing.
bool hasDevice() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
        return false;
    }
    // SDL gives -1 when it cannot list the devices, which does not mean that there are none.
    const bool found = SDL_GetNumAudioDevices(0) != 0;
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return found;
}

} // namespace

Mixer::~Mixer() {
    closeDevice();
}

void Mixer::closeDevice() {
    if (mDevice != 0) {
        // Closing waits for a running callback, which takes `mMutex`; holding that lock here would
        // deadlock. The destructor relies on this wait, as the voices go right after it.
        SDL_CloseAudioDevice(std::exchange(mDevice, 0));
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
}

void Mixer::renewDevice() {
    // A device that was unplugged reports itself as stopped.
    if (mDevice != 0 && SDL_GetAudioDeviceStatus(mDevice) == SDL_AUDIO_STOPPED) {
        closeDevice();
    }
    if (mWantsDevice && mDevice == 0 && hasDevice()) {
        openDevice();
    }
}

bool Mixer::openDevice() {
    // Set before anything can fail, so that `renewDevice` tries again later.
    mWantsDevice = true;
    if (mDevice != 0) {
        return true;
    }
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) {
        return false;
    }
    SDL_AudioSpec format{};
    format.freq = Mp3Decoder::SAMPLE_RATE;
    format.format = AUDIO_F32SYS;
    format.channels = Mp3Decoder::CHANNELS;
    format.samples = BUFFER_FRAMES;
    format.callback = &fillDeviceBuffer;
    format.userdata = this;
    // With no changes allowed, SDL converts for the hardware and the callback gets the format
    // asked for.
    mDevice = SDL_OpenAudioDevice(nullptr, 0, &format, nullptr, 0);
    if (mDevice == 0) {
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return false;
    }
    // SDL opens devices paused.
    SDL_PauseAudioDevice(mDevice, 0);
    return true;
}

std::shared_ptr<Voice> Mixer::play(std::shared_ptr<const Sound> sound, int loops, double position,
                                   SoundTransform transform) {
    const std::scoped_lock lock(mMutex);
    // Ended voices leave the list only here, before the count against the limit.
    std::erase_if(mVoices, [](const auto& voice) { return voice->ended(); });
    // A sound played once would come too late by the time a device appears.
    const bool canWait = mWantsDevice && loops > 1;
    if (!(mDevice != 0 || mIsManual || canWait) || mVoices.size() >= MAX_VOICES) {
        return nullptr;
    }
    return mVoices.emplace_back(std::make_shared<Voice>(std::move(sound), loops, position, transform));
}

void Mixer::mix(std::span<float> output) {
    std::ranges::fill(output, 0.0F);
    const std::scoped_lock lock(mMutex);
    for (const auto& voice : mVoices) {
        voice->mixInto(output);
    }
    for (float& sample : output) {
        // Two voices at 0.8 add up to 1.6, which is cut to 1.
        sample = std::clamp(sample, -1.0F, 1.0F);
    }
}

} // namespace quellan::platform
