/*
 * Reads the capture mode's launch options and applies them: outside the mode it neither touches
 * the volume nor logs.
 */
#include "sprites/beauty_raw.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/audio/audio_source.hpp"

namespace Orvessa::Keepwright {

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
