#pragma once

#include <future>

namespace Orvessa {

/// The loudspeakers, also when they come late or go away for a while, with their sound server or
/// their plug. While one is open, its thread drives the main mixer.
class SoundDevice {
public:
    /// The game never waits for a device: it goes on in silence until there is one.
    SoundDevice();
    ~SoundDevice();
    SoundDevice(const SoundDevice&) = delete;
    SoundDevice& operator=(const SoundDevice&) = delete;

    /// A stage of the frame. With no device open, or one that sleeps, it mixes the time that has
    /// passed, so that sounds still end and taps still hear them.
    static void MixIfAbsent(float seconds);

private:
    std::promise<void> end_;
    std::future<void> closed_;
};

}  // namespace Orvessa
