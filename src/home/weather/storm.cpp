/*
 * Times lightning and plays the thunder that follows it. Begin comes first and sets the first
 * strike; Tick, called each frame, lets Strike flash and queue entries with a due time, then hands
 * those that are due to Sound, which flashes again or plays a clip on the host.
 */
#include "home/weather/storm.hpp"

#include "core/random_between.hpp"
#include "engine/scene/time.hpp"
#include "services/audio/ambient_sound.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/audio/music_duck.hpp"
#include "world3d/post/post.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kLightning{0.85f, 0.9f, 1};

}  // namespace

void Storm::Begin() {
    boltT = Time::Now() + RandomBetween(4, 8);
    thunderQ.clear();
}

void Storm::Tick(Handle<Node> host) {
    if (Time::Now() >= boltT) {
        Strike();
    }
    // An entry is played and erased in the same pass, so it cannot sound twice.
    std::erase_if(thunderQ, [host](const Thunder& thunder) {
        const bool isDue = Time::Now() >= thunder.due;
        if (isDue) {
            Sound(thunder, host);
        }
        return isDue;
    });
}

void Storm::Strike() {
    const float now = Time::Now();
    const bool isNear = Random::Shared().Chance(0.2f);
    // Set before anything else happens, so the next strike is 9 to 18 s away and Tick does not
    // strike again in the next frame.
    boltT = now + RandomBetween(9, 18);
    ZARN_Post::Flash(kLightning, isNear ? 0.2f : 0.08f);
    if (isNear && Random::Shared().Chance(0.5f)) {
        thunderQ.push_back({.due = now + 0.12f});
    }
    const float delay = isNear ? RandomBetween(0.1f, 0.35f) : RandomBetween(0.6f, 2.5f);
    thunderQ.push_back({.due = now + delay, .isNear = isNear, .pitch = RandomBetween(0.85f, 1.1f)});
}

void Storm::Sound(const Thunder& thunder, Handle<Node> host) {
    if (thunder.pitch <= 0) {
        ZARN_Post::Flash(kLightning, 0.12f);
        return;
    }
    const Ref<AudioClip> clip =
        AmbientSound::Clip(thunder.isNear ? "thunder_near_01" : "thunder_far_01");
    if (!clip) {
        return;
    }
    if (thunder.isNear) {
        ZARN_MusicDuck::Duck(2.2f, /*depth=*/0.4f);
    }
    const float volume = thunder.isNear ? RandomBetween(0.55f, 0.7f) : RandomBetween(0.18f, 0.35f);
    const auto source = host->Add<AudioSource>();
    source->SetClip(clip);
    source->SetPitch(thunder.pitch);
    source->SetVolume(volume * ZARN_AudioBus::V(ZarnBus::Ambience));
    source->Play();
    // A higher pitch ends sooner: 4 s at 1.1 last about 3.6 s, plus 0.2 s to spare.
    source->DestroyAfter(clip->Length() / thunder.pitch + 0.2f);
}

}  // namespace Orvessa::Keepwright
