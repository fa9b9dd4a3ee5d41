#include "services/audio/sfx.hpp"

#include "core/random.hpp"
#include "engine/scene/registry.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/audio/hearing.hpp"
#include "services/audio/sound_manager.hpp"
#include "stage/world_camera.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kOffScreenIn3D = 1.3f;
constexpr float kClipGain = 0.9f;
constexpr float kClipPitchSpread = 0.04f;

/// Sources that are used in turn, so that a new pitch seldom bends a clip that still sounds.
class ClipSources : public Component {
public:
    AudioSource& Next() { return *sources_[next_++ % sources_.size()]; }

private:
    void OnCreated() override {
        std::ranges::generate(sources_, [this] { return GetNode()->Add<AudioSource>(); });
        Hearing::EnsureListener();
    }

    std::array<Handle<AudioSource>, 8> sources_;
    std::size_t next_ = 0;
};

Handle<ClipSources> clipSources;

}  // namespace

void ZARN_Sfx::Ui(const std::string& set, float volume, float minGap) {
    if (SoundManager::instanse) {
        SoundManager::instanse->PlayZarn(set, volume, minGap);
    }
}

void ZARN_Sfx::At2D(const std::string& set, Vec3 at, ZarnPrio priority, float volume, float delay) {
    if (ZARN_AudioMix::On() && !set.empty()) {
        ZARN_AudioMix::Event(set, at, priority, volume, delay);
    }
}

void ZARN_Sfx::At3D(const std::string& set, Vec3 at, ZarnPrio priority, float volume, float delay) {
    if (!ZARN_AudioMix::On() || set.empty()) {
        return;
    }
    if (Stage::worldCamera) {
        const Vec3 seen = Stage::worldCamera->WorldToViewport(at);
        const float rel = 2 * std::max(std::abs(seen.x - 0.5f), std::abs(seen.y - 0.5f));
        if (seen.z < 0 || (priority < ZarnPrio::DangerEnemy && rel > kOffScreenIn3D)) {
            return;
        }
        volume *= Hearing::Falloff(rel, kOffScreenIn3D);
    }
    ZARN_AudioMix::Event(set, Vec3(0), priority, volume, delay, /*screen=*/true);
}

void ZARN_Sfx::Clip(const std::string& name, float volume) {
    if (!ZARN_AudioMix::SfxOn()) {
        return;
    }
    for (const Ref<AudioClip>& clip : ZARN_AudioMix::Set("@" + name)) {
        if (!clipSources) {
            clipSources = CreatePersistent<ClipSources>("~TLSKILL_Audio");
        }
        AudioSource& source = clipSources->Next();
        const float heard = volume * kClipGain * ZARN_AudioBus::V(ZarnBus::Skills);
        source.SetPitch(1 + Random::Shared().Range(-kClipPitchSpread, kClipPitchSpread));
        source.PlayOneShot(clip, heard);
        ZARN_AudioMix::Trace("ZARN_SFX/" + name, heard, source.Pitch());
    }
}

}  // namespace Orvessa::Keepwright
