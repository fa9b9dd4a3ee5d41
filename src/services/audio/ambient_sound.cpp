/*
 * Finds clips by name in two folders and plays them either once, on a source at the main camera,
 * or as loops on a source of their own. A one-shot takes its bus's volume when it starts, while a
 * loop given a volume is tracked and follows later changes.
 */
#include "services/audio/ambient_sound.hpp"

#include "core/numbers.hpp"
#include "core/random.hpp"
#include "engine/render/camera.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/audio/music_duck.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {

Ref<AudioClip> AmbientSound::Clip(std::string_view name) {
    const Ref<AudioClip> clip = ZARN_Res::Load<AudioClip>("ZARN_SFX2/" + std::string(name));
    return clip ? clip : ZARN_Res::Load<AudioClip>("ZARN_SFX3/" + std::string(name));
}

void AmbientSound::OneShot(std::string_view name, float volume) {
    constexpr float kLoud = 0.55f;
    // Traced before the lookup, so a request whose clip is missing is passed on too.
    ZARN_AudioMix::Trace("ZARN_SFX2/" + std::string(name), volume, /*pitch=*/1);
    const Ref<AudioClip> clip = Clip(name);
    if (!clip || !Camera::Main()) {
        return;
    }
    if (volume >= kLoud) {
        // A clip of 2 s ducks the music for 1.4 s; the cap holds from about 3.6 s on.
        ZARN_MusicDuck::Duck(std::min(0.7f * clip->Length(), 2.5f), /*depth=*/0.35f);
    }
    const float bus = ZARN_AudioBus::V(ZARN_AudioBus::OfSet(name));
    // Clamped before the bus is applied: 0.9 becomes 1.125, then 1, and a bus at half still halves
    // it.
    Camera::Main()->GetNode()->GetOrAdd<AudioSource>()->PlayOneShot(clip,
                                                                    Clamp01(1.25f * volume) * bus);
}

Handle<AudioSource> AmbientSound::Loop(Handle<Node> host, std::string_view name) {
    const Ref<AudioClip> clip = Clip(name);
    if (!clip || !host) {
        return {};
    }
    const auto source = host->Add<AudioSource>();
    source->SetClip(clip);
    source->SetLoop(true);
    source->Seek(Random::Shared().Range(0.0f, 0.9f * clip->Length()));
    return source;
}

Handle<AudioSource> AmbientSound::Loop(Handle<Node> host, std::string_view name, float volume) {
    const Handle<AudioSource> source = Loop(host, name);
    if (source) {
        // Tracking sets the volume, so it comes before the first sound.
        ZARN_AudioBus::Track(source, ZARN_AudioBus::OfSet(name), volume);
        source->Play();
    }
    return source;
}

}  // namespace Orvessa::Keepwright
