#include "skills/particles/blow_effects.hpp"

#include "core/log.hpp"
#include "effects/flat/fx.hpp"
#include "engine/math/directions.hpp"
#include "heroes/attack/signals.hpp"
#include "heroes/crescent/signals.hpp"
#include "services/audio/audio_mix.hpp"
#include "skills/particles/efk_nc.hpp"
#include "skills/particles/particle_bridge.hpp"

namespace Orvessa::Keepwright {

using namespace ZARN_EfkNC;

namespace {

void EdgeStart(HeroRig& rig) {
    if (ImpactProbe::On() || On("edge") || On("trail")) {
        ParticleBridge::Ensure().blade.EdgeStart(rig.figure.As<ZARN_Char3D>());
    }
}

void MxImpact(const HeroRig& rig, Vec3 cpRoom, Vec3 dirRoom) {
    // The picture's streaks lie that far from its right side.
    constexpr float kLean = 28 + 180;
    if (!On("impact")) {
        return;
    }
    const Vec3 at = rig.RoomToWorld(cpRoom);
    const Vec2 direction = rig.RoomToWorld(cpRoom + dirRoom) - at;
    const float roll = LengthSquared(direction) > 1e-6f ? DegreesOf(direction) + kLean : 0;
    Look look = Facing(1.3f);
    look.rotation = FaceRollZ(roll);
    Play("SL_IMPACT", at, look);
    ++counts.Impacts;
    Log::Info("[ZARN_EFKNC] IMPACT tai {} roll {:.0f}", Format::Vector(at), roll);
}

void WaterHit(const HeroRig& rig, Vec3 cpRoom) {
    Play("NM_WATER_HIT", rig.RoomToWorld(cpRoom), Facing(1.3f));
    ++counts.Waters;
}

void OnBladeLanded(HeroRig& rig, Vec3 cpRoom, Vec3 dirRoom) {
    if (On("water")) {
        WaterHit(rig, cpRoom);
    } else {
        MxImpact(rig, cpRoom, dirRoom);
    }
    if (On("edge") || On("trail")) {
        ParticleBridge::Ensure().blade.EdgeAfterContact();
    }
}

void Sk24Peel(Vec3 middle, Vec2 facing) {
    if (On("sk24")) {
        const bool hasSide = LengthSquared(facing) > 1e-6f;
        Play("SK24_PEEL", middle, Rolled(hasSide ? facing : Vec2(-1, 0), 1.1f));
        ++counts.Peels;
    }
}

void Sk24Hit(Vec3 target, bool isFirst) {
    if (On("sk24")) {
        Play("SK24_HIT", target + kUp * (0.25f * ZARN_FX::CellSize()),
             Facing(isFirst ? 1.4f : 1.1f));
        ++counts.Sk24Hits;
    }
}

/// The thrusts of a skill flash without their part, too.
void TvTipFlash(const AttackEvents::SpearStrike& strike) {
    if (!strike.isOfSkill && !On("tvatk") && !On("tvall")) {
        return;
    }
    Play("TV_TIP_FLASH", strike.tip, Rolled(strike.direction, strike.isOfSkill ? 1.4f : 0.9f));
    ++counts.TvTipFlashes;
    ZARN_AudioMix::Event(strike.isOfSkill ? "sl_swing_heavy" : "sl_swing_light", strike.tip,
                         ZarnPrio::PlayerAction, strike.isOfSkill ? 1.0f : 0.8f);
}

}  // namespace

void InstallBlowEffects() {
    AttackEvents::swingStarted.Connect(EdgeStart);
    AttackEvents::bladeLanded.Connect(OnBladeLanded);
    AttackEvents::spearStruck.Connect(TvTipFlash);
    CrescentEvents::peeled.Connect(Sk24Peel);
    CrescentEvents::struck.Connect(Sk24Hit);
}

}  // namespace Orvessa::Keepwright
