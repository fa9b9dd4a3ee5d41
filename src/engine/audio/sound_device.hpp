#pragma once

#include <cstdint>

namespace Orvessa {

/// The loudspeakers. While one is open, its thread drives the main mixer.
class SoundDevice {
public:
    /// A machine without a device is logged, and the game goes on in silence.
    SoundDevice();
    ~SoundDevice();
    SoundDevice(const SoundDevice&) = delete;
    SoundDevice& operator=(const SoundDevice&) = delete;

    /// A stage of the frame. With no device open, or one that sleeps, it mixes the time that has
    /// passed, so that sounds still end and taps still hear them.
    static void MixIfAbsent(float seconds);

private:
    std::uint32_t id_ = 0;
};

}  // namespace Orvessa
