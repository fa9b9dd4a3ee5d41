/*
 * Joins the attack's signals to the moves' own functions. A beginning resets the one shared clock,
 * each tick advances it and calls the move's `tick`, and the contact marks the scenery and calls
 * its `land`. Numbers of a skill that come before the contact are held in `pending` until Flush()
 * shows them. The clock and the held numbers are shared by the whole file, so it serves one
 * running move at a time. Two scripted bursts for the labs use the same pieces without that clock.
 */
#include "skills/timeline/move_timeline.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "effects/numbers/held_numbers.hpp"
#include "effects/weight/camera_motion.hpp"
#include "heroes/attack/attack_chain.hpp"
#include "heroes/attack/fixed_skills.hpp"
#include "heroes/room_effects/dharma.hpp"
#include "heroes/room_effects/room_effects.hpp"
#include "heroes/signals.hpp"
#include "services/audio/sfx.hpp"
#include "skills/timeline/moment.hpp"
#include "skills/timeline/pieces.hpp"
#include "skills/toolkit/aim.hpp"
#include "stage/runner.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {
namespace {

Skills::StepClock clock;  ///< of the move that runs
HeldNumbers pending;

const Move& MoveOf(int skill) {
    static constexpr const Move* kMoves[] = {&kCut, &kWave, &kSlam};
    // The night changes only skill 0. The table has three entries and no check, so `skill` must be
    // 0, 1 or 2.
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
    // The right side is worked out before the clock is overwritten, so `t0` receives the time of
    // the last frame. After frames at 0.30 and 0.35 s it holds 0.30, and a step set for 0.32 s
    // lies between the two.
    clock = {.t = time, .t0 = clock.t};
    MoveOf(skill).tick(Moment(rig, clock), SK_CONTACT().at(skill));
}

/// The blow marks the scenery.
void MarkWorld(const Moment& now) {
    const std::optional<Vec3> at = ZARN_World3D::To3D(now.TargetPoint());
    // A target with no place in the 3D world leaves no mark. If only the hero lacks one, the
    // target's own place is used and the direction becomes zero.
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
    // The contact brings no time of its own, so the blow sees the clock of the last tick.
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
    // Done here as well as in the moves, since a move cut short while it charges would leave its
    // light on and the camera pushed in.
    rig.layers.roomEffects->SetSkillLight({});
    ReleaseCamera();
}

bool Defer(const HeroNumber& number) {
    const Handle<ZARN_Char3D> hero = ZARN_Char3D::Hero();
    // Only a skill's number that comes before the contact is held. For the rest the answer is
    // false, which means that the number was not taken.
    if (!number.isSkill || !hero || !hero->Layers().fixedSkills->SkillBeforeContact()) {
        return false;
    }
    pending.Hold(number.show);
    return true;
}

}  // namespace

void Flush() {
    pending.Release([](const HeldNumbers::Show& show, float /*held*/) {
        // Caught for each number by itself, so that one that fails is logged and the others still
        // appear. Only those that succeed are counted.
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
    NumberHolders::Set(NumberHolders::Place::MoveTimeline,
                       {.offer = Defer, .clear = [] { pending.Clear(); }});
}

// ---- Scripted bursts, with which the labs try the timeline's pieces out

void StressContact(const ZARN_Char3D& hero, Vec3 at) {
    const Moment now(hero.Rig(), {});
    now.pieces.Flash(at + now.Up(0.25f), 2.4f, {1, 0.9f, 0.7f}, 0.14f);
    now.pieces.Ring(at, {0.4f, 3.2f}, GOLD, 0.42f);
    Later(now.rig, 0.07f,
          [at](const Pieces& pieces) { pieces.Ring(at, {0.3f, 2.3f}, BRONZE, 0.5f); });
    now.pieces.Wheel(at, 2, 0.5f);
    now.pieces.CrackStar(at, 1.6f, 1.6f);
    now.pieces.DustRing(at, 1.4f, 14, 0.8f);
    now.pieces.Debris(at, 10);
}

namespace {

/// The apparition's own blow, before the hero.
void Slam(const Moment& now) {
    // Placed from the hero's own position and facing, 2.2 m ahead, whether there is a target or
    // not.
    const Vec3 at = now.me + now.Ahead(2.2f);
    Sfx("sfx_slam", 1);
    Runner::After(0.07f, [] { Sfx("sfx_debris", 0.6f); });
    now.pieces.Flash(at + now.Up(0.3f), 3.2f, {1, 0.85f, 0.55f}, 0.14f);
    now.pieces.CrackStar(at, 3.2f, 2.2f);
    now.pieces.Crack(at, now.aim.SkillDir, {3.6f, 0.3f}, 2);
    now.pieces.DustRing(at, 2.2f, 16, 0.9f);
    now.pieces.Debris(at, 12);
    CamPush::Set(0, 0.6f);
    CamImpulse::Kick({.direction = -kUp, .pixels = 5, .seconds = 0.24f, .zoom = 0.015f});
}

void Strike(const Moment& now) {
    if (now.draws) {
        now.pieces.Flash(now.Anchors().BladeTipWorld(), 1.6f, IVORY, 0.1f);
        CamImpulse::Kick({.direction = -kUp, .pixels = 1.8f, .seconds = 0.1f});
    }
}

/// Skipped when the hero has gone by then.
void After(Handle<ZARN_Char3D> hero, float seconds, void (*act)(const Moment& now)) {
    Runner::After(seconds, [=] {
        if (hero) {
            // The Moment is built when the time comes, so it reads the hero's pose and aim of that
            // frame.
            act(Moment(hero->Rig(), {}));
        }
    });
}

}  // namespace

void DharmaStudy(ZARN_Char3D& hero, bool avatar, std::optional<float> contact) {
    constexpr float kFramesASecond = 60;
    constexpr float kAfterBlow = 0.05f;
    const float blow = contact.value_or(AttackChain::ContactS());
    // The delay counts in frames and the rest in seconds: 12 frames after a blow at 0.5 s give 0.5
    // + 12 / 60 = 0.7 s.
    const float echo = blow + DharmaOverlay::DharmaDelay / kFramesASecond;
    if (avatar) {
        DharmaOverlay& dharma = *hero.Layers().dharma;
        dharma.DharmaContactT = echo;
        dharma.Dharma(blow + (DharmaOverlay::DHARMA_BUDDHA() ? 1.6f : 1.1f));
        Sfx("sfx_ground_charge", 0.6f);
        CamPush::Set(-0.07f, 0.5f);
        After(&hero, echo + kAfterBlow, Slam);
    }
    Runner::After(0.05f, [] { Sfx("sfx_cloth", 0.5f); });
    // For an early blow the whoosh cannot come a full 0.25 s ahead: with a blow at 0.2 s it plays
    // at 0.05 s and not at a negative time.
    Runner::After(std::max(blow - 0.25f, 0.05f), [] { Sfx("sfx_whoosh_huge", 0.9f); });
    Runner::After(blow, [] { Sfx("sfx_hit_chop", 0.8f); });
    After(&hero, blow, Strike);
}

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
