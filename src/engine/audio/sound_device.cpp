#include "engine/audio/sound_device.hpp"

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <mutex>
#include <thread>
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

/// Gives 0 while there is none.
SDL_AudioDeviceID Open(bool again) {
    const SDL_AudioSpec wanted{.freq = kMixRate,
                               .format = AUDIO_F32SYS,
                               .channels = kMixChannels,
                               .samples = kBufferFrames,
                               .callback = &FillDevice};
    // The one that has worked: while a sound server restarts, its card must not be taken from it.
    static const char* driver = nullptr;
    // ALSA prints eight lines whenever it is asked to open a card and there is none. Once will do.
    if (SDL_AudioInit(driver) != 0 || (again && SDL_GetNumAudioDevices(0) == 0)) {
        return 0;
    }
    const SDL_AudioDeviceID device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (device != 0) {
        driver = SDL_GetCurrentAudioDriver();
        SDL_PauseAudioDevice(device, 0);
    }
    return device;
}

/// Runs on a thread of its own, since a server that hangs is given up only after half a minute.
void KeepOpen(const std::future<void>& end) {
    SDL_AudioDeviceID device = Open(/*again=*/false);
    if (device == 0) {
        Log::Warning("[AUDIO] no sound device: {}", SDL_GetError());
    }
    while (end.wait_for(std::chrono::seconds(3)) == std::future_status::timeout) {
        if (SDL_GetAudioDeviceStatus(device) == SDL_AUDIO_STOPPED) {
            device = Open(/*again=*/true);
        }
    }
    SDL_AudioQuit();
}

}  // namespace

SoundDevice::SoundDevice() {
    std::packaged_task<void(std::future<void>)> keepOpen(&KeepOpen);
    closed_ = keepOpen.get_future();
    std::thread(std::move(keepOpen), end_.get_future()).detach();
}

SoundDevice::~SoundDevice() {
    end_.set_value();
    // Only a server that hangs, or a device that sleeps, takes longer. Nobody waits for those.
    closed_.wait_for(std::chrono::seconds(1));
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
