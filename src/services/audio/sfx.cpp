/*
 * Turns requests for sounds into calls to the sound manager, the mixer or an audio source, after
 * working out how loud a place should be. The Hearing functions do the geometry for the 2D view,
 * while At3D projects through the world camera and passes on a volume that is already reduced.
 * Ambient sounds load clips by name and play on a source at the main camera or on a given node.
 * Skill sounds take turns on a small pool of sources that is created on first use.
 */
#include "services/audio/sfx.hpp"

#include "core/numbers.hpp"
#include "core/random.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/registry.hpp"
#include "launch/option.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/audio/music.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/resources/res.hpp"
#include "stage/world_camera.hpp"

namespace Orvessa::Keepwright {

namespace Hearing {

namespace {

/// Sounds come from the side where they are on screen.
constexpr OnWhenOne Pans{"-zarnaudiopan", true};

constexpr float kSmallestView = 0.01f;
constexpr float kFullVolumeWithin = 0.35f;
constexpr float kFarVolume = 0.35f;
constexpr float kPanSlope = 1.5f;
constexpr float kWidestPan = 0.8f;
constexpr float kPannedWithin = 1.1f;  ///< viewports from the middle

}  // namespace

float Rel(Vec3 point) {
    const Handle<Camera> camera = Camera::Main();
    if (!camera) {
        return 0;
    }
    // Each axis is measured against its own half size and the larger share counts. With a half
    // height of 5 and an aspect of 2, an offset of (5, 4) gives max(0.5, 0.8) = 0.8. The smallest
    // view keeps the divisors above zero.
    const Vec3 offset = glm::abs(point - camera->GetNode()->Position());
    const float halfHeight = camera->orthographicSize;
    return std::max(offset.x / std::max(halfHeight * camera->Aspect(), kSmallestView),
                    offset.y / std::max(halfHeight, kSmallestView));
}

float Pan(Vec3 point) {
    const Handle<Camera> camera = Camera::Main();
    if (!camera || !Pans()) {
        return 0;
    }
    const Vec2 offset = Vec2(camera->WorldToViewport(point)) - 0.5f;
    // A point this far out gets no side at all, rather than the widest pan.
    if (std::abs(offset.x) > kPannedWithin || std::abs(offset.y) > kPannedWithin) {
        return 0;
    }
    // A point 0.2 viewports right of the middle pans to 0.3; the screen edge, at 0.5, gives 0.75,
    // so the limit of 0.8 is reached just outside the view.
    return Clamp(offset.x * kPanSlope, -kWidestPan, kWidestPan);
}

float Falloff(float rel, float far) {
    // With `far` at 1.3, a point at 0.825 is halfway between 0.35 and 1.3 and gets a volume of
    // 0.675.
    return Lerp(1, kFarVolume, InverseLerp(kFullVolumeWithin, far, rel));
}

}  // namespace Hearing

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
    constexpr float kOffScreen = 1.3f;
    if (!ZARN_AudioMix::On() || set.empty()) {
        return;
    }
    if (Stage::worldCamera) {
        const Vec3 seen = Stage::worldCamera->WorldToViewport(at);
        // Doubled so that 1 is the edge of the screen, the same scale as Hearing::Rel.
        const float rel = 2 * std::max(std::abs(seen.x - 0.5f), std::abs(seen.y - 0.5f));
        // A point behind the camera is dropped whatever its priority, since its projection says
        // nothing useful. Off screen, sounds from DangerEnemy upwards still pass.
        if (seen.z < 0 || (priority < ZarnPrio::DangerEnemy && rel > kOffScreen)) {
            return;
        }
        volume *= Hearing::Falloff(rel, kOffScreen);
    }
    // The distance is already in the volume, so the event carries no position and is marked as a
    // screen sound.
    ZARN_AudioMix::Event(set, Vec3(0), priority, volume, delay, /*screen=*/true);
}

Ref<AudioClip> AmbientSound::Clip(std::string_view name) {
    const Ref<AudioClip> clip = ZARN_Res::Load<AudioClip>("ZARN_SFX2/" + std::string(name));
    return clip ? clip : ZARN_Res::Load<AudioClip>("ZARN_SFX3/" + std::string(name));
}

void AmbientSound::OneShot(std::string_view name, float volume) {
    constexpr float kLoud = 0.55f;
    // Traced before the clip is looked up, so a request that plays nothing shows up too.
    ZARN_AudioMix::Trace("ZARN_SFX2/" + std::string(name), volume, /*pitch=*/1);
    const Ref<AudioClip> clip = Clip(name);
    if (!clip || !Camera::Main()) {
        return;
    }
    if (volume >= kLoud) {
        // The duck lasts for 70 % of the clip, at most 2.5 s: a 2 s clip ducks for 1.4 s, a 4 s
        // clip for 2.5 s.
        ZARN_MusicDuck::Duck(std::min(0.7f * clip->Length(), 2.5f), /*depth=*/0.35f);
    }
    const float bus = ZARN_AudioBus::V(ZARN_AudioBus::OfSet(name));
    // The gain of 1.25 is clamped before the bus applies, so volumes from 0.8 up all play at the
    // full bus level.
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
    // Stays within the first 90 % of the clip. Play is left to the caller, who can set the volume
    // first.
    source->Seek(Random::Shared().Range(0.0f, 0.9f * clip->Length()));
    return source;
}

Handle<AudioSource> AmbientSound::Loop(Handle<Node> host, std::string_view name, float volume) {
    const Handle<AudioSource> source = Loop(host, name);
    if (source) {
        ZARN_AudioBus::Track(source, ZARN_AudioBus::OfSet(name), volume);
        source->Play();
    }
    return source;
}

namespace ZARN_TLSkillFx {

namespace {

/// The sounds of fights.
constexpr OnUnlessZero FightsSound{"-zarn3dsfx"};

constexpr float kGain = 0.9f;
constexpr float kPitchSpread = 0.04f;

/// Sources that are used in turn, so that a new pitch seldom bends a clip that still sounds.
class Sources : public Component {
public:
    AudioSource& Next() { return *sources_[next_++ % sources_.size()]; }

private:
    void OnCreated() override {
        std::ranges::generate(sources_, [this] { return GetNode()->Add<AudioSource>(); });
    }

    std::array<Handle<AudioSource>, 8> sources_;
    std::size_t next_ = 0;
};

Handle<Sources> pool;

}  // namespace

bool SfxOn() {
    return FightsSound();
}

void Sfx(const std::string& name, float volume) {
    if (!SfxOn()) {
        return;
    }
    // The pool is made inside the loop, so a name without a clip creates nothing and does not
    // count as played.
    for (const Ref<AudioClip>& clip : ZARN_AudioMix::Set("@" + name)) {
        if (!pool) {
            pool = CreatePersistent<Sources>("~TLSKILL_Audio");
        }
        AudioSource& source = pool->Next();
        source.SetPitch(1 + Random::Shared().Range(-kPitchSpread, kPitchSpread));
        source.PlayOneShot(clip, volume * kGain * ZARN_AudioBus::V(ZarnBus::Skills));
        ++SfxPlayed;
        ZARN_AudioMix::Trace("ZARN_SFX/" + name, volume * kGain, source.Pitch());
    }
}

}  // namespace ZARN_TLSkillFx

}  // namespace Orvessa::Keepwright
