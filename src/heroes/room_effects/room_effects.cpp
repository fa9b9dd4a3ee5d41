/*
 * Adds a skill's point light, flowing motes and blade sparks to a hero's room. Motes and sparks go
 * through emitters of `LegacyFx`, which `SetupFxForce` makes on first need, so it has to succeed
 * before either emitter is used. The light is made by the first `SetSkillLight` and then reused.
 */
#include "heroes/room_effects/room_effects.hpp"

#include "core/random.hpp"
#include "heroes/blade/legacy_fx.hpp"
#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kShortestFlow = 0.05f;  ///< seconds
constexpr float kDarkUpTo = 0.01f;

constexpr std::array kSparksOfSkill = {16, 6, 12};
constexpr Color kGoldSpark{1, 0.82f, 0.45f};

}  // namespace

void RoomEffects::EmitQiRoom(const QiMote& mote) {
    // A mote reaches `to` as its life ends: 2 units in 0.5 s give a speed of 4. The floor under
    // the divisor covers a life of 0.
    if (SetupFxForce()) {
        rig_.layers.legacyFx->fxDust->Emit(
            {.position = mote.from,
             .velocity = (mote.to - mote.from) / std::max(mote.life, kShortestFlow),
             .life = mote.life,
             .size = mote.size,
             .color = mote.color});
    }
}

void RoomEffects::SetSkillLight(const SkillLight& light) {
    if (!rig_.IsAlive()) {
        return;
    }
    if (!skillLight_) {
        skillLight_ = rig_.room.Add("~ZARN3D_SkillLight")->Add<Light>();
        skillLight_->kind = LightKind::Point;
        skillLight_->layers = LayerBit(HeroRoom::LAYER);
    }
    skillLight_->GetNode()->SetPosition(light.roomPos);
    skillLight_->color = light.color;
    skillLight_->intensity = light.intensity;
    skillLight_->range = light.range;
    skillLight_->SetEnabled(light.intensity > kDarkUpTo);
}

// `skill` must be 0, 1 or 2: `at` throws beyond the table, and by then the flash has already been
// made.
void RoomEffects::ContactSkill(int skill) {
    LegacyFx& legacy = *rig_.layers.legacyFx;
    if (!SetupFxForce() || !rig_.marks.tipT) {
        return;
    }
    const LegacyFx::Blow blow = legacy.FlashOnBlade();
    Random& random = Random::Shared();
    for (int i = 0; i < kSparksOfSkill.at(skill); ++i) {
        legacy.fxSpark->Emit({.position = blow.at,
                              .velocity = blow.SparkDirection() * random.Range(3.0f, 8.0f),
                              .life = random.Range(0.16f, 0.34f),
                              .size = random.Range(0.07f, 0.13f),
                              .color = skill == 0 ? LegacyFx::SparkColor() : kGoldSpark});
    }
}

// Until the first effect there are no emitters to ask, so the count is 0.
int RoomEffects::RoomParticles() const {
    const LegacyFx& legacy = *rig_.layers.legacyFx;
    return rig_.IsAlive() && legacy.fxSpark
               ? legacy.fxSpark->ParticleCount() + legacy.fxDust->ParticleCount()
               : 0;
}

bool RoomEffects::SetupFxForce() {
    constexpr int kMostDust = 160;
    LegacyFx& legacy = *rig_.layers.legacyFx;
    if (!rig_.IsAlive()) {
        return false;
    }
    // The spark emitter stands for the whole set: once it exists, the setup and the cap on dust
    // are not repeated.
    if (!legacy.fxSpark) {
        legacy.SetupFx();
        legacy.fxDust->effect.capacity = kMostDust;
    }
    return true;
}

}  // namespace Orvessa::Keepwright
