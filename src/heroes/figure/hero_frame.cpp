/*
 * Builds a hero's layers and drives one frame of it in a fixed order. The movement is measured and
 * attack requests are taken first, then come the facing, the clocks and the fade weights. From
 * these the graph and the layers make a pose, which is written to the bones and then corrected
 * before the weapon's followers run. Filming and placing the card come last. The steps hand their
 * results on through the shared rig, so moving one changes which frame's values the later ones
 * see.
 */
#include "heroes/figure/hero_frame.hpp"

#include "engine/scene/time.hpp"
#include "heroes/attack/action_clock.hpp"
#include "heroes/attack/attack_chain.hpp"
#include "heroes/attack/combo_lead.hpp"
#include "heroes/attack/combo_phrases.hpp"
#include "heroes/attack/fixed_skills.hpp"
#include "heroes/attack/flinch.hpp"
#include "heroes/attack/mx_attack.hpp"
#include "heroes/attack/mx_contact.hpp"
#include "heroes/attack/mx_numbers.hpp"
#include "heroes/attack/sect_contact.hpp"
#include "heroes/attack/skill_release.hpp"
#include "heroes/blade/blade_layer.hpp"
#include "heroes/blade/cast_walk.hpp"
#include "heroes/blade/foot_ik.hpp"
#include "heroes/blade/legacy_fx.hpp"
#include "heroes/blade/slice_layer.hpp"
#include "heroes/crescent/charged_crescent.hpp"
#include "heroes/crescent/heal_seal.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/gait/locomotion.hpp"
#include "heroes/gait/weapon_carry.hpp"
#include "heroes/gait/weapon_hold.hpp"
#include "heroes/look/hero_look.hpp"
#include "heroes/plus/plus_weapon.hpp"
#include "heroes/room_effects/dharma.hpp"
#include "heroes/room_effects/room_effects.hpp"
#include "heroes/room_effects/wow_layer.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright {
namespace {

void Face(HeroRig& rig, float dt) {
    rig.motion.Turn(rig.action, rig.driver, dt);
    rig.model->SetLocalRotation(rig.motion.Facing());
    // Ticks after the facing is written, so that write cannot undo what the flinch does to the
    // model in this frame.
    rig.layers.flinch->HitFlinchTick(dt);
}

void AdvanceClocks(HeroRig& rig, float dt) {
    rig.motion.Advance(dt);
    // Eased before the action clock ticks: a change that the tick makes to the action reaches the
    // fade weights one frame later, while `Apply` already reads its new time in this one.
    rig.graph.Ease(rig.action, rig.motion, dt);
    rig.layers.actionClock->Tick(dt);
}

/// Sets every weight and clip time, and writes the pose into the bones.
void Pose(HeroRig& rig, float dt) {
    LogLocomotion(rig);
    // Goes before the layers because it sets the weight and time of every slot; a layer that ran
    // earlier would have its changes overwritten.
    rig.graph.Apply(rig.action, rig.motion);
    rig.layers.combo->ComboWeights();
    rig.layers.locomotion->LocoTick(dt);
    rig.layers.heal->Sk26Tick(dt);
    rig.layers.crescent->Sk24Weights(dt);

    // Reads the mixer as the layers left it. A weight changed after this shows only if the graph
    // is evaluated again.
    rig.graph.Evaluate();
}

/// The MX layer keeps count of what the slice layer costs.
void Slice(HeroRig& rig, float dt) {
    SliceLayer& slice = *rig.layers.slice;
    if (!HeroSwitches::MX_DOWN()) {
        slice.SliceTick(dt);
        return;
    }
    // The counts are read after the tick, so they belong to the same frame as the measured time.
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
    // Only a hero without a code, and with a core sequence that could be read, has one; for the
    // rest these layers are built but not ticked here.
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
    // The card and the overlay take the raw delta, which may be 0, and not the floored `dt` of the
    // other steps.
    rig.card.Lunge(rig.motion.IsStopped(), Time::Delta());
    rig.card.Place(rig.room.Film(), rig.driver);
    rig.layers.dharma->DharmaFrame(Time::Delta());
}

}  // namespace

HeroLayers::HeroLayers() = default;
// Defined where the layers' headers are included: `unique_ptr` can destroy only a complete type,
// and the class's header merely declares them.
HeroLayers::~HeroLayers() = default;

// A layer's pointer is null until its line here has run, so a constructor may use only the layers
// built above it.
void HeroLayers::Build(HeroRig& rig) {
    // Dressed first: the others measure what it shows.
    look = std::make_unique<HeroLook>(rig);

    // Gait
    locomotion = std::make_unique<Locomotion>(rig);
    weaponHold = std::make_unique<WeaponHold>(rig);
    weaponSpring = std::make_unique<WeaponSpring>(rig);
    lowCarry = std::make_unique<LowCarry>(rig);
    plus = std::make_unique<PlusWeapon>(rig);

    // Attacks
    requests = std::make_unique<AttackRequests>(rig);
    actionClock = std::make_unique<ActionClock>(rig);
    chain = std::make_unique<AttackChain>(rig);
    stopFirst = std::make_unique<SectStopFirst>(rig);
    sectContact = std::make_unique<SectContact>(rig);
    skills = std::make_unique<SkillRelease>(rig);
    fixedSkills = std::make_unique<FixedSkills>(rig);
    combo = std::make_unique<ComboPhrases>(rig);
    comboLead = std::make_unique<ComboLead>(rig);
    mx = std::make_unique<MxAttack>(rig);
    mxContact = std::make_unique<MxContact>(rig);
    flinch = std::make_unique<Flinch>(rig);

    // Light
    roomEffects = std::make_unique<RoomEffects>(rig);
    dharma = std::make_unique<DharmaOverlay>(rig);
    wow = std::make_unique<WowLayer>(rig);

    // The blade
    footIk = std::make_unique<FootIk>(rig);
    slice = std::make_unique<SliceLayer>(rig);
    legacyFx = std::make_unique<LegacyFx>(rig);
    blade = std::make_unique<BladeLayer>(rig);

    // Skills
    crescent = std::make_unique<ChargedCrescent>(rig);
    heal = std::make_unique<HealSeal>(rig);
}

void RunHeroFrame(HeroRig& rig) {
    // Keeps `dt` above zero: a frame of 0 s counts as 0.0001 s, so dividing by it stays finite.
    constexpr float kShortestFrame = 0.0001f;
    const float dt = std::max(Time::Delta(), kShortestFrame);
    // In a room he walks by the server's time, which no blow slows.
    const float walked = Stage::room.isOpen ? std::max(Time::UnscaledDelta(), kShortestFrame) : dt;
    // Comes first because turning, easing and posing all read the motion. With time slowed to a
    // tenth, a frame of 0.016 s has a `dt` of 0.0016 s; in an open room the full 0.016 s is
    // passed.
    rig.motion.Measure(rig.Position(), rig.driver, walked);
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
