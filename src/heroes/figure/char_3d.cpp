#include "heroes/figure/char_3d.hpp"

#include "core/log.hpp"
#include "core/type_name.hpp"
#include "engine/scene/registry.hpp"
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
#include "launch/option.hpp"
#include "session/slice_client.hpp"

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

/// Once a frame, after its unit has moved, and only while it is alive.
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

/// Other players' heroes have 3D figures too.
constexpr OnUnlessZero ShowsOthers{"-zarnremote3d"};

/// Loads the hero's model before the first battle.
constexpr OnUnlessZero LoadsAhead{"-zarnheroprewarm"};

}  // namespace

Handle<ZARN_Char3D> ZARN_Char3D::Attach(Handle<Node> host, Handle<ZARN_DirSprite> driver,
                                        float mul) {
    const std::string code = SectCode();
    if (!Load(code)) {
        Log::Warning("[ZARN3D] thieu {}", RES(code));
        return {};
    }
    return Build(host, {.code = code, .driver = driver, .scaleMul = mul});
}

Handle<ZARN_Char3D> ZARN_Char3D::AttachRemote(Handle<Node> host, Handle<ZARN_DirSprite> driver,
                                              float mul, const std::string& sectId,
                                              const std::string& visual, const std::string& route) {
    if (!On() || !SECTPROD() || !ShowsOthers()) {
        return {};
    }
    const std::string code = SectOf(sectId, route);
    if (code.empty() && !(sectId == "SECT_01" && NATIVE() && MODULAR(code))) {
        return {};
    }
    const Handle<ZARN_Char3D> figure = Build(
        host,
        {.code = code, .isInstance = true, .visual = visual, .driver = driver, .scaleMul = mul});
    if (figure) {
        Log::Info("[ZARN3D] REMOTE hero 3D sect={} code={} visual={}", sectId, code, visual);
    }
    return figure;
}

Handle<ZARN_Char3D> ZARN_Char3D::AttachCode(Handle<Node> host, float mul, const std::string& code,
                                            const std::string& visual) {
    if (!On() || !SECTPROD() || !SectHas(code)) {
        return {};
    }
    return Build(host, {.code = code, .isInstance = true, .visual = visual, .scaleMul = mul});
}

Steps ZARN_Char3D::Prewarm() {
    const auto state = ZARN_SliceClient::state;
    if (!On() || !LoadsAhead() || !state || !HasModelFor(state->sectId)) {
        co_return;
    }
    co_await NextFrame();

    const float started = Time::Real();
    const Handle<Node> stand = Node::Create("~ZARN3D_Prewarm");
    stand->SetPosition({-30000, -30000, 0});
    Handle<ZARN_Char3D> figure;
    try {
        figure = Attach(stand, /*driver=*/{});
    } catch (const std::exception& failure) {
        Log::Warning("[ZARN3D] PREWARM loi {} {}", TypeName(typeid(failure)), failure.what());
    }
    Log::Info("[ZARN3D] PREWARM dung nhap tuong 3D {} ms (luc man che)",
              ToInt((Time::Real() - started) * 1000));

    if (!figure) {
        stand->Destroy();
        co_return;
    }
    // It sees itself out, so it goes even when the caller's steps end early.
    figure->Run([stand]() -> Steps {
        co_await NextFrame();
        co_await NextFrame();
        stand->Destroy();
    });
}

std::vector<Handle<ZARN_Char3D>> ZARN_Char3D::All() {
    return FindAll<ZARN_Char3D>(Inactive::Include);
}

Handle<ZARN_Char3D> ZARN_Char3D::Build(Handle<Node> host, const HeroRecipe& recipe) {
    const Ref<Model> source = Load(recipe.code);
    if (!source) {
        return {};
    }
    const Handle<ZARN_Char3D> figure = host->Add<ZARN_Char3D>(recipe.isInstance);
    try {
        figure->rig_ = std::make_unique<HeroRig>(figure, recipe, *source);
    } catch (...) {
        // Nobody may meet half a figure.
        figure->DestroyNow();
        throw;
    }
    if (recipe.driver && recipe.driver->Renderer()) {
        recipe.driver->Renderer()->SetEnabled(false);
    }
    return figure;
}

void ZARN_Char3D::LateUpdate() {
    if (rig_->IsAlive()) {
        RunHeroFrame(*rig_);
    }
}

}  // namespace Orvessa::Keepwright
