#include "engine/audio/sound_device.hpp"

#include <algorithm>
#include <array>

#include <SDL.h>

#include "core/log.hpp"
#include "core/numbers.hpp"
#include "engine/audio/mixer.hpp"

namespace Orvessa {
namespace {

constexpr int kBufferFrames = 1024;

bool deviceIsOpen = false;

void FillDevice(void*, Uint8* stream, int bytes) {
    Mixer::Main().Mix({reinterpret_cast<float*>(stream), bytes / sizeof(float)});
}

}  // namespace

SoundDevice::SoundDevice() {
    const SDL_AudioSpec wanted{.freq = kMixRate,
                               .format = AUDIO_F32SYS,
                               .channels = kMixChannels,
                               .samples = kBufferFrames,
                               .callback = &FillDevice};
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
        id_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    }
    if (id_ == 0) {
        Log::Warning("[AUDIO] no sound device: {}", SDL_GetError());
        return;
    }
    deviceIsOpen = true;
    SDL_PauseAudioDevice(id_, 0);
}

SoundDevice::~SoundDevice() {
    if (id_ != 0) {
        SDL_CloseAudioDevice(id_);
        deviceIsOpen = false;
    }
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void SoundDevice::MixIfAbsent(float seconds) {
    // A frame may take its time, but a jump of the clock is not worth hours of mixing.
    constexpr double kLongestCatchUp = 60;
    static double framesOwed = 0;
    if (deviceIsOpen) {
        return;
    }
    framesOwed += Clamp<double>(seconds, 0, kLongestCatchUp) * kMixRate;
    std::array<float, kBufferFrames * kMixChannels> buffer;
    while (const int frames = std::min(kBufferFrames, RoundToInt(framesOwed))) {
        Mixer::Main().Mix(std::span(buffer).first(frames * kMixChannels));
        framesOwed -= frames;
    }
}

}  // namespace Orvessa
