#include "engine/audio/sound_device.hpp"

#include <algorithm>
#include <array>
#include <atomic>
#include <mutex>
#include <utility>

#include <SDL.h>

#include "core/log.hpp"
#include "core/numbers.hpp"
#include "engine/audio/mixer.hpp"

namespace Orvessa {
namespace {

constexpr int kBufferFrames = 1024;

/// On SDL's clock. While a device plays, this is always half a second ahead.
std::atomic<Uint64> awakeUntil = 0;

/// The device's thread and the frame's meet here when one takes over from the other.
void Mix(std::span<float> mix) {
    static std::mutex mutex;
    const std::scoped_lock lock(mutex);
    Mixer::Main().Mix(mix);
}

void FillDevice(void*, Uint8* stream, int bytes) {
    awakeUntil = SDL_GetTicks64() + 500;
    Mix({reinterpret_cast<float*>(stream), bytes / sizeof(float)});
}

/// As of the frame before: once a stall of the whole game is over, the device goes on by itself.
bool DeviceIsAwake() {
    static Uint64 lastFrame = 0;
    return std::exchange(lastFrame, SDL_GetTicks64()) < awakeUntil;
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
    SDL_PauseAudioDevice(id_, 0);
}

SoundDevice::~SoundDevice() {
    if (id_ != 0) {
        SDL_CloseAudioDevice(id_);
    }
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void SoundDevice::MixIfAbsent(float seconds) {
    // A frame may take its time, but a jump of the clock is not worth hours of mixing.
    constexpr double kLongestCatchUp = 60;
    static double framesOwed = 0;
    if (DeviceIsAwake()) {
        return;
    }
    framesOwed += Clamp<double>(seconds, 0, kLongestCatchUp) * kMixRate;
    std::array<float, kBufferFrames * kMixChannels> buffer;
    while (const int frames = std::min(kBufferFrames, RoundToInt(framesOwed))) {
        Mix(std::span(buffer).first(frames * kMixChannels));
        framesOwed -= frames;
    }
}

}  // namespace Orvessa
