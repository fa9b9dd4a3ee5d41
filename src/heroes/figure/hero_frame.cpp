#include "heroes/figure/hero_frame.hpp"

#include "engine/scene/time.hpp"
#include "heroes/attack/action_clock.hpp"
#include "heroes/attack/attack_requests.hpp"
#include "heroes/attack/combo/combo_lead.hpp"
#include "heroes/attack/combo/combo_phrases.hpp"
#include "heroes/attack/flinch.hpp"
#include "heroes/attack/modular/mx_attack.hpp"
#include "heroes/attack/modular/mx_contact.hpp"
#include "heroes/attack/modular/mx_stats.hpp"
#include "heroes/blade/legacy/legacy_fx.hpp"
#include "heroes/blade/sect/blade_layer.hpp"
#include "heroes/blade/sect/cast_walk.hpp"
#include "heroes/blade/slice/slice_layer.hpp"
#include "heroes/crescent/charged_crescent.hpp"
#include "heroes/crescent/heal_seal.hpp"
#include "heroes/figure/hero_switches.hpp"
#include "heroes/gait/loco_log.hpp"
#include "heroes/gait/locomotion.hpp"
#include "heroes/gait/low_carry.hpp"
#include "heroes/gait/weapon_hold.hpp"
#include "heroes/gait/weapon_spring.hpp"
#include "heroes/plus/plus_weapon.hpp"
#include "heroes/room_effects/dharma.hpp"
#include "heroes/room_effects/wow/wow_layer.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kShortestFrame = 0.0001f;

void Face(HeroRig& rig, float dt) {
    rig.motion.Turn(rig.action, rig.driver, dt);
    rig.model->SetLocalRotation(rig.motion.Facing());
    rig.layers.flinch->HitFlinchTick(dt);
}

void AdvanceClocks(HeroRig& rig, float dt) {
    rig.motion.Advance(dt);
    rig.graph.Ease(rig.action, rig.motion, dt);
    rig.layers.actionClock->Tick(dt);
}

/// Sets every weight and clip time, and writes the pose into the bones.
void Pose(HeroRig& rig, float dt) {
    LogLocomotion(rig);
    rig.graph.Apply(rig.action, rig.motion);
    rig.layers.combo->ComboWeights();
    rig.layers.locomotion->LocoTick(dt);
    rig.layers.heal->Sk26Tick(dt);
    rig.layers.crescent->Sk24Weights(dt);

    rig.graph.Evaluate();
}

/// The MX layer keeps count of what the slice layer costs.
void Slice(HeroRig& rig, float dt) {
    SliceLayer& slice = *rig.layers.slice;
    if (!HeroSwitches::MX_DOWN()) {
        slice.SliceTick(dt);
        return;
    }
    MxStats::MxPerfBegin();
    slice.SliceTick(dt);
    MxStats::MxPerfEnd(slice.Debris().ParticleCount() + rig.layers.mxContact->SparkCount(),
                       slice.Trail().VertexCount());
}

/// What moves bones and weapons after the clips have, or must see them at once.
void CorrectPose(HeroRig& rig, float dt) {
    rig.layers.weaponHold->RunWeaponTick();
    rig.layers.weaponHold->SwordGripFix();
    rig.layers.mx->MxBlend(dt);
    rig.layers.weaponSpring->WeaponInertia(dt);
    if (rig.graph.core) {
        Slice(rig, dt);
        rig.layers.crescent->Sk24After();
        rig.layers.crescent->Sk24Tail(dt);
        rig.layers.comboLead->ComboMeasure(dt);
    }
    rig.layers.legacyFx->UpdateTrail(dt);
    rig.layers.legacyFx->UpdateFx(dt);
    rig.layers.lowCarry->Tick();
}

/// What follows the finished pose.
void FollowWeapon(HeroRig& rig, float dt) {
    rig.layers.wow->WowTick(dt);
    RndCastWalkCount(rig);
    rig.layers.blade->RndTick(dt);
    rig.layers.plus->PlusWeaponTick(dt);
}

void Show(HeroRig& rig) {
    rig.room.FilmIfManual();
    rig.card.Lunge(rig.motion.IsStopped(), Time::Delta());
    rig.card.Place(rig.room.Film(), rig.driver);
    rig.layers.dharma->DharmaFrame(Time::Delta());
}

}  // namespace

void RunHeroFrame(HeroRig& rig) {
    const float dt = std::max(Time::Delta(), kShortestFrame);
    rig.motion.Measure(rig.Position(), rig.driver, dt);
    rig.layers.requests->Tick(dt);
    Face(rig, dt);
    AdvanceClocks(rig, dt);
    Pose(rig, dt);
    CorrectPose(rig, dt);
    rig.room.FitFilm(rig.card.Side());
    FollowWeapon(rig, dt);
    Show(rig);
}

}  // namespace Orvessa::Keepwright
