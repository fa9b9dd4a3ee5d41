#include "skills/timeline/move_timeline.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "effects/numbers/held_numbers.hpp"
#include "effects/weight/camera_motion.hpp"
#include "heroes/attack/fixed_skills.hpp"
#include "heroes/attack/signals.hpp"
#include "heroes/room_effects/room_effects.hpp"
#include "skills/timeline/moment.hpp"
#include "skills/toolkit/aim.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/runner.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {
namespace {

Skills::StepClock clock;  ///< of the move that runs
HeldNumbers pending;

const Move& MoveOf(int skill) {
    static constexpr const Move* kMoves[] = {&kCut, &kWave, &kSlam};
    return skill == 0 && HeroSwitches::NIGHT() ? kNightCut : *kMoves[skill];
}

void Begin(HeroRig& rig, int skill) {
    ++Casts;
    clock = {};
    const FixedSkills::Aim& aim = rig.layers.fixedSkills->aim;
    Log::Info("[TLSKILL] BAT DAU chieu {} vfx={} sfx={} dich {} huong {}", "ABC"[skill],
              Format::Bool(VfxOn()), Format::Bool(SfxOn()), Format::Vector(aim.SkillTarget),
              Format::Vector(aim.SkillDir));
}

void Tick(HeroRig& rig, int skill, float time, float /*dt*/) {
    clock = {.t = time, .t0 = clock.t};
    MoveOf(skill).tick(Moment(rig, clock), SK_CONTACT().at(skill));
}

/// The blow marks the scenery.
void MarkWorld(const Moment& now) {
    const std::optional<Vec3> at = ZARN_World3D::To3D(now.TargetPoint());
    if (at) {
        const Vec3 from = ZARN_World3D::To3D(now.me).value_or(*at);
        ZARN_WorldReact::Impact({.element = WorldImpact::El::KIM,
                                 .force = WorldImpact::Force::SIGNATURE,
                                 .position = *at,
                                 .direction = Skills::Flat(*at - from),
                                 .radius = 0.8f,
                                 .source = "TL_SK"});
    }
}

void Contact(HeroRig& rig, int skill) {
    ++Contacts;
    const Moment now(rig, clock);
    MarkWorld(now);
    MoveOf(skill).land(now);
}

void ReleaseCamera() {
    CamPush::Set(0, 0.25f);
    CamPush::Shift({0, 0}, 0.25f);
}

void End(HeroRig& rig, int /*skill*/) {
    // A move that was cut short never comes to its blow.
    Runner::After(0.6f, Flush);
    rig.layers.roomEffects->SetSkillLight({});
    ReleaseCamera();
}

bool Defer(const HeroNumber& number) {
    const Handle<ZARN_Char3D> hero = ZARN_Char3D::Hero();
    if (!number.isSkill || !hero || !hero->Layers().fixedSkills->SkillBeforeContact()) {
        return false;
    }
    pending.Hold(number.show);
    return true;
}

}  // namespace

void Flush() {
    pending.Release([](const HeldNumbers::Show& show, float /*held*/) {
        try {
            show();
            ++DeferredShown;
        } catch (const std::exception& failure) {
            Log::Warning("[TLSKILL] defer {}", failure.what());
        }
    });
}

void InstallMoveTimeline() {
    AttackEvents::fixedSkillBegan.Connect(Begin);
    AttackEvents::fixedSkillTicked.Connect(Tick);
    AttackEvents::fixedSkillLanded.Connect(Contact);
    AttackEvents::fixedSkillEnded.Connect(End);
    Stage::battleClosed.Connect(&ReleaseCamera);
    NumberHolders::Set(NumberHolders::Place::MoveTimeline,
                       {.offer = Defer, .clear = [] { pending.Clear(); }});
}

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
