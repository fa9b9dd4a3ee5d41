#include "sprites/beauty_raw.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/audio/audio_listener.hpp"
#include "launch/device.hpp"

namespace Orvessa::Keepwright {

bool ZARN_BeautyRaw::On() {
    return ZARN_Device::Arg("-zarnbeautyraw") == "1";
}

bool ZARN_BeautyRaw::Numbers() {
    return ZARN_Device::Arg("-zarnrawnum") == "1";
}

bool ZARN_BeautyRaw::Audio() {
    return ZARN_Device::Arg("-zarnrawaudio") == "1";
}

void ZARN_BeautyRaw::Init() {
    if (!On()) {
        return;
    }
    if (!Audio()) {
        AudioListener::SetVolume(0);
    }
    Log::Info("[ZARN] BEAUTY_RAW_MODE on | so={} am={}", Format::Bool(Numbers()),
              Format::Bool(Audio()));
}

}  // namespace Orvessa::Keepwright
