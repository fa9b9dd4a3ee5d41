/*
 * Turns the name of a noise into a one-shot on the main camera's own audio source, so distance is
 * worked out here as volume and not left to the audio engine. Sfx weighs a cell's place in the 3D
 * picture and lets one noise through at a time, while DoorSfx skips both steps. The two share one
 * table of clips, filled as names are first asked for.
 */
#include "home/villagers/city_sounds.hpp"

#include <map>

#include "core/random.hpp"
#include "core/strings.hpp"
#include "engine/audio/audio_clip.hpp"
#include "engine/scene/time.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/resources/res.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view kGong = "city_gong";
constexpr float kGongVolume = 0.7f;  ///< the least

Ref<AudioClip> LoadClip(const std::string& name) {
    return ZARN_Res::Load<AudioClip>(Strings::Contains(name, "/") ? name : "ZARN_SFX2/" + name);
}

Ref<AudioClip> ClipOf(const std::string& name) {
    static const std::map<std::string, std::string> standIns = {{"city_gong", "sl_temple_01"},
                                                                {"city_anvil", "kim_reflect_01"}};
    static std::map<std::string, Ref<AudioClip>> sfx;
    const auto [known, isNew] = sfx.try_emplace(name);
    if (isNew) {
        known->second = LoadClip(name);
    }
    if (const auto other = standIns.find(name); !known->second && other != standIns.end()) {
        known->second = LoadClip(other->second);
    }
    return known->second;
}

/// By how near the middle of the picture it is.
float Loudness(std::string_view name, Vec2 cell) {
    float loudness = 1;
    if (const Handle<Camera> camera = ZARN_World3D::Cam3()) {
        const Vec2 place = camera->WorldToViewport(ZARN_W3DCity::Current().PointOf(cell));
        // Full volume holds to about 0.18 from the middle; at 0.5, the middle of an edge, it is
        // 1.25 - 0.7 = 0.55.
        loudness = Clamp01(1.25f - 1.4f * Distance(place, Vec2(0.5f)));
    }
    return name == kGong ? std::max(loudness, kGongVolume) : loudness;
}

}  // namespace

void Sfx(const std::string& name, Vec2 cell, float vol) {
    constexpr float kPause = 0.12f;
    constexpr float kInaudible = 0.05f;
    // Starts one pause back, so that a sound at time zero may play.
    static float lastSfx = -kPause;
    const float loudness = Loudness(name, cell);
    const Handle<Camera> listener = Camera::Main();
    if (std::abs(Time::Now() - lastSfx) < kPause || loudness <= kInaudible || !listener) {
        return;
    }
    if (const Ref<AudioClip> clip = ClipOf(name)) {
        // Set only once a clip is found, so a missing one doesn't silence the next noise.
        lastSfx = Time::Now();
        listener->GetNode()->GetOrAdd<AudioSource>()->PlayOneShot(
            clip, loudness * vol * ZARN_AudioBus::V(ZarnBus::Ambience));
    }
}

void DoorSfx(const std::string& name, float vol) {
    const Handle<Camera> listener = Camera::Main();
    const Ref<AudioClip> clip = ClipOf(name);
    if (clip && listener && ZARN_World3D::Cam3()) {
        listener->GetNode()->GetOrAdd<AudioSource>()->PlayOneShot(
            clip, vol * ZARN_AudioBus::V(ZarnBus::Combat));
    }
}

}  // namespace Orvessa::Keepwright
