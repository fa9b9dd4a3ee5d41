/*
 * Shows a released wave with one brief slash sprite and the missiles of an effect profile, and a
 * hit with that profile's impact. `Release` puts the slash at the blade's tip and hands the
 * missiles to the effect modules, so `Tick` has just the slash to widen, fade and drop. Without
 * the profile `Release` draws nothing.
 */
#include "heroes/crescent/waves/basic_wave.hpp"

#include "effects/blocks/vfx_u.hpp"
#include "effects/playback/registry.hpp"
#include "effects/profiles/vfx_db.hpp"
#include "effects/vfx.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSlashLife = 0.1f;
constexpr int kSlashOrder = 5;
constexpr Color kSlashColor{1, 0.93f, 0.7f, 0.85f};
constexpr float kMissileGap = 0.16f;  ///< character heights

void LaunchMissiles(const VfxProfile& profile, const WaveLaunch& launch) {
    const float unit = ZARN_Vfx::CharH();
    const Vec3 from = Lerp(launch.mid, launch.tip, 0.75f) + launch.swing * (0.12f * unit);
    const Vec3 ground = launch.end - kUp * (CrescentWave::kFlyingHeight * unit);
    const Vec3 across = Normalized(VfxU::Left(ground - launch.mid)) * (kMissileGap * unit);
    const int count = std::max(profile->projectile.count, 1);
    for (int index = 0; index < count; ++index) {
        // Spreads the missiles evenly about the middle: three get -1, 0 and 1 times the gap, two
        // get -0.5 and 0.5. The factors below narrow the spacing to 0.08 heights at the start and
        // 0.064 at the end.
        const Vec3 aside = across * (static_cast<float>(2 * index - (count - 1)) / 2);
        ZARN_VfxModules::Projectile(profile->projectile.module, profile,
                                    {.from = from + aside * 0.5f,
                                     .to = launch.end + aside * 0.4f,
                                     .time = BasicWave::SK_FLIGHT,
                                     .scale = BasicWave::SK_PROJ_SCALE,
                                     .index = index});
    }
}

}  // namespace

void BasicWave::Release(const WaveLaunch& launch) {
    const VfxProfile profile = ZARN_VfxDB::Get(kCrescentProfile);
    if (!profile) {
        return;
    }
    // A slash still showing is replaced, so one is alive at a time and its age starts over.
    skSlash_.emplace(MakeWaveSprite({.name = "~SK24_ReleaseCrescent",
                                     .texture = "crescent",
                                     .boost = 1.3f,
                                     .at = launch.tip + launch.swing * (0.1f * ZARN_Vfx::CharH()),
                                     .degrees = VfxU::Ang(launch.swing)}),
                     rig_.card, kSlashOrder);
    skSlashAge_ = 0;
    LaunchMissiles(profile, launch);
}

void BasicWave::Contact(const WaveContact& contact) {
    const VfxProfile profile = ZARN_VfxDB::Get(kCrescentProfile);
    ZARN_VfxModules::Impact(profile->impact.module, profile,
                            {.at = contact.host->Feet(),
                             .direction = contact.away,
                             .scale = profile->impact.scale * (contact.master ? 0.6f : 0.34f),
                             .host = contact.host});
}

void BasicWave::Tick(float dt) {
    if (!skSlash_) {
        return;
    }
    skSlashAge_ += dt;
    const float lived = skSlashAge_ / kSlashLife;
    if (lived >= 1) {
        skSlash_.reset();
        return;
    }
    SpriteRenderer& slash = **skSlash_;
    // At half its life the slash is 0.425 heights wide and half as high as that, and its alpha has
    // dropped from 0.85 to 0.425.
    const float width = ZARN_Vfx::CharH() * Lerp(0.3f, 0.55f, lived);
    slash.GetNode()->SetLocalScale(Vec3(width, width / 2, 1));
    slash.color = kSlashColor.WithAlpha(kSlashColor.a * (1 - lived));
}

}  // namespace Orvessa::Keepwright
