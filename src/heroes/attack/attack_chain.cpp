/*
 * Chooses the clip for each normal swing, and decides whether a hero of a sect may swing while
 * walking. AttackChain puts the next clip into the attack slot, starts the action, and knows when
 * its blow lands and how long it lasts. SectStopFirst stands before it: it holds a request until
 * the hero has stopped, gives up after a while, and cuts swings that are walked through. Both work
 * on rig_.action and the clip in the attack slot, and skills take precedence over waiting attacks.
 */
#include "heroes/attack/attack_chain.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/parse.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/sect_contact.hpp"
#include "heroes/attack/skill_release.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/gait/locomotion.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

// ---- AttackChain

namespace {

/// How much faster than its clips the spear sect attacks.
constexpr NumberOption SpearSpeed{"-zarntvatkspd", 1.35f};

/// Attacks follow each other in a chain of different steps.
constexpr OnUnlessZero Chains{"-zarntvchain"};

/// Seconds from the start of a swing to its contact, whatever the model.
constexpr TextOption GivenContact{"-zarn3dcontact"};
constexpr float kUsualContact = 0.667f;

using HeroSlot::ATTACK;

// Seconds from the start of a swing to its blow, one for each step and weapon; SectContactS picks
// among them.
constexpr float TV_ATK_CONTACT_S = 0.6f;
constexpr float TV_SWEEP_CONTACT_S = 0.5333333f;
constexpr float TV_THIRD_CONTACT_S = 0.29f;
constexpr float ADV_THRUST_CONTACT_S = 0.7f;
constexpr float kSpearThrustContact = 0.5f;
constexpr float kSpearSweepContact = 0.26666668f;

// After a longer pause, a chain of so many steps starts over.
constexpr float kPauseOfTwo = 2;
constexpr float kPauseOfThree = 2.5f;

// The limits keep the option from stopping the spear's attack or running it backwards. Other
// heroes take the speed of their sect.
float SpeedOf(const SectHero& sect, bool isSpear) {
    if (isSpear) {
        return Clamp(SpearSpeed(), 0.5f, 2.5f);
    }
    return sect.attackSpeed;
}

}  // namespace

// Build this before an attack clip is set, because the clip now in the slot becomes the basic
// attack. Members are initialized in the order of their declaration, so isSpear_ must be declared
// before speed_.
AttackChain::AttackChain(HeroRig& rig)
    : rig_(rig),
      chains_(Chains()),
      isSpear_(rig.sect.isSpearman && HeroSwitches::TVQ()),
      speed_(SpeedOf(rig.sect, isSpear_)),
      sectBaseAtk_(rig.clips.slots[ATTACK]),
      tvThrustClip_(rig.clips.tvThrustClip ? rig.clips.tvThrustClip : sectBaseAtk_) {}

float AttackChain::ContactS() {
    // A given contact overrides the switches. One that cannot be read as a number falls through to
    // 0.667.
    if (GivenContact().empty()) {
        if (HeroSwitches::NATIVE()) {
            return HeroSwitches::MX_DOWN() ? 0.7f : 0.625f;
        }
        if (HeroSwitches::NIGHT()) {
            return 0.7333333f;
        }
    }
    return Parse::Float(GivenContact()).value_or(kUsualContact);
}

float AttackChain::SectContactS() const {
    if (step_ == Step::Lift) {
        return TV_THIRD_CONTACT_S;
    }
    if (step_ == Step::Sweep) {
        return isSpear_ ? kSpearSweepContact : TV_SWEEP_CONTACT_S;
    }
    if (isSpear_) {
        return kSpearThrustContact;
    }
    // The advanced clip has a later blow, but that time holds only while this very clip is in the
    // slot.
    const Clip& advanced = rig_.clips.advClip;
    return advanced && advanced == rig_.clips.slots[ATTACK] ? ADV_THRUST_CONTACT_S
                                                            : TV_ATK_CONTACT_S;
}

float AttackChain::AttackLen() const {
    constexpr float kWithoutClip = 1.7f;
    // A core sequence replaces the single clip, so its length decides when the attack ends.
    if (rig_.graph.core) {
        return rig_.graph.core->coreLen;
    }
    const Clip& clip = rig_.clips.slots[ATTACK];
    return clip ? clip->length : kWithoutClip;
}

void AttackChain::SectChainNext() {
    const HeroClips& clips = rig_.clips;
    // Extra attacks have a rotation of their own and come before the chain of steps.
    if (AdvChainNext()) {
        return;
    }
    if (!clips.tvSweepClip || !chains_) {
        SetAttackClip(sectBaseAtk_);
        return;
    }
    // The pause must be measured before the time is renewed; otherwise it would be zero and the
    // chain would not start over.
    step_ = StepAfter(Time::Now() - tvLastAtk_);
    tvLastAtk_ = Time::Now();
    // Indexed by the value of Step, so the order here must match that of the enum.
    const Clip* const steps[] = {&tvThrustClip_, &clips.tvSweepClip, &clips.tvThirdClip};
    SetAttackClip(*steps[static_cast<int>(step_)]);
}

// With three steps, a counter at 1 goes to 2 and then 0 while pauses stay under 2.5 s, and a
// longer pause returns it to 0. With two steps, a sweep is followed by a thrust, and other steps
// lead to a sweep if the pause is under 2 s.
AttackChain::Step AttackChain::StepAfter(float pause) {
    if (isSpear_ && rig_.clips.tvThirdClip) {
        tvChainI_ = pause < kPauseOfThree ? (tvChainI_ + 1) % 3 : 0;
        return static_cast<Step>(tvChainI_);
    }
    return step_ != Step::Sweep && pause < kPauseOfTwo ? Step::Sweep : Step::Thrust;
}

bool AttackChain::AdvChainNext() {
    const std::vector<Clip>& extras = rig_.clips.advAtk;
    if (extras.empty()) {
        return false;
    }
    // The basic attack counts as turn 0. Two extras therefore give 0, 1, 2, 0, where turn 1 is
    // extras[0]; a pause does not restart this rotation.
    const int count = Count(extras) + 1;
    const int turn = advAtkI_++ % count;
    const Clip& clip = turn == 0 ? rig_.clips.advBaseAtk : extras[turn - 1];
    SetAttackClip(clip);
    Log::Info("[ADVMOTION] {} atk {}/{} {}", rig_.code, turn, count, FullName(clip, "null"));
    return true;
}

void AttackChain::StartNext() {
    SectChainNext();
    rig_.action.Start();
    // Drops the facing that an aimed attack may have left behind, so a chain swing does not turn
    // the hero to an old target.
    rig_.action.sectFaceOn = false;
}

void AttackChain::SetAttackClip(const Clip& clip) {
    // The skills are told only when the graph reports success.
    if (rig_.graph.SetAttackClip(clip)) {
        rig_.layers.skills->OnAttackClipSet();
    }
}

void AttackChain::StartAside(const Clip& clip, Vec3 target) {
    SetAttackClip(clip);
    // The clip does not come from the chain, so the step is set by hand; SectContactS would
    // otherwise use the time of the last sweep or lift.
    step_ = Step::Thrust;
    rig_.action.Start();
    rig_.action.skillFace = target - rig_.Position();
    rig_.action.sectFaceOn = true;
}

void AttackChain::SectPlayAttack(Vec3 target, int thrusts) {
    if (rig_.IsSect()) {
        StartAside(tvThrustClip_, target);
        rig_.layers.sectContact->tvTwinLeft = thrusts;
    }
}

void AttackChain::MpNormalAttack(Vec3 target, bool hasTarget) {
    static LogQuota mpAtkLogs(40);
    if (rig_.IsSect()) {
        SectChainNext();
    }
    HeroAction& action = rig_.action;
    action.Start();
    action.skillFace = target - rig_.Position();
    // A target within about a millimetre gives no usable direction, so the hero then keeps facing
    // as before.
    action.sectFaceOn = hasTarget && LengthSquared(action.skillFace) > 1e-6f;
    if (mpAtkLogs.Take()) {
        Log::Info("[MPATK] {} don thuong clip {} | quay ve muc tieu {}", rig_.code,
                  FullName(rig_.clips.slots[ATTACK]), Format::Bool(action.sectFaceOn));
    }
}

void AttackChain::TriggerAttackPreview() {
    rig_.action.Start();
}

// True until 0.1 s after the blow: a spear's sweep, which lands at 0.267 s, is pending until about
// 0.367 s. A skill clip in the slot does not count.
bool AttackChain::TvNormalPending() const {
    constexpr float kGrace = 0.1f;
    const Clip& clip = rig_.clips.slots[ATTACK];
    return rig_.action.PlaysAttackSlot() && clip && !HeroClips::IsSkill(clip) &&
           rig_.action.atkT < SectContactS() + kGrace;
}

std::string AttackChain::TvAtkDebug() const {
    return fmt::format("act{} clip={} atkT={:.2f} cham={:.2f}", rig_.action.actIdx,
                       FullName(rig_.clips.slots[ATTACK], "null"), rig_.action.atkT,
                       SectContactS());
}

// ---- SectStopFirst

namespace {

/// Walking on cuts a swing's recovery short.
constexpr OnUnlessZero CutsRecovery{"-zarnmovecut"};

constexpr float kPatience = 0.5f;
constexpr int kMostLogs = 30;

}  // namespace

SectStopFirst::SectStopFirst(HeroRig& rig)
    : rig_(rig), stopsFirst_(STOPFIRST()), cutsRecovery_(CutsRecovery()), wait_(kPatience) {}

bool SectStopFirst::SectMoving() const {
    return !rig_.motion.IsStopped();
}

// An attack asked for during a skill is counted and forgotten. One asked for while walking begins
// a wait, which Tick settles, and otherwise the swing starts at once.
void SectStopFirst::Request() {
    static LogQuota sectWaitLogs(kMostLogs);
    if (rig_.layers.skills->SectSkillBusy()) {
        ++SkillKeep;
    } else if (stopsFirst_ && SectMoving()) {
        wait_.Begin();
        if (sectWaitLogs.Take() && rig_.IsHero()) {
            Log::Info("[SECTDROP] cho dung: dang di {:.2f} m/s, sim moving={} | t={:.2f}",
                      rig_.motion.LocoMps, Format::Bool(rig_.SimMoving()), Time::Now());
        }
    } else {
        rig_.layers.chain->StartNext();
    }
}

void SectStopFirst::Tick(float dt) {
    if (cutsRecovery_) {
        CutRecovery();
    }
    if (stopsFirst_) {
        SectStopFirstTick(dt);
    }
}

void SectStopFirst::CutRecovery() {
    constexpr float kAfterContact = 0.08f;
    constexpr float kEarliest = 0.3f;
    HeroAction& action = rig_.action;
    // Only the recovery may be cut, so the blow must have landed. For a spear's sweep that is from
    // 0.347 s on. Skill clips run to their end.
    if (action.PlaysAttackSlot() && rig_.motion.moving && !rig_.layers.skills->PlaysSkillClip() &&
        action.atkT >= std::max(rig_.layers.chain->SectContactS() + kAfterContact, kEarliest)) {
        action.Cut();
        ++MoveCuts;
    }
}

void SectStopFirst::SectStopFirstTick(float dt) {
    constexpr float kLongestWalk = 0.04f;
    // Waiting requests are settled first, so a swing that starts here is already watched for
    // walking in the same frame.
    TickWaitingAttack();
    TickWaitingSkill();

    const bool walksInSwing = rig_.action.PlaysAttackSlot() && SectMoving() && !MayWalkOn();
    // Counts unbroken walking only, since standing sets it back to zero. At 0.016 s a frame, the
    // third frame makes 0.048 s and cuts the swing; a shorter slip is forgiven.
    sectMoveInClip_ = walksInSwing ? sectMoveInClip_ + dt : 0;
    if (sectMoveInClip_ > kLongestWalk) {
        sectMoveInClip_ = 0;
        rig_.action.Cut();
        ++SectCut;
    }
}

void SectStopFirst::TickWaitingAttack() {
    // Comes before the wait is ticked. Otherwise a hero who stops to cast would also be told to
    // start the waiting attack, over the skill.
    if (!SectMoving() && rig_.layers.skills->SectSkillBusy()) {
        wait_.Cancel();
    }
    const StopWait::Outcome outcome = wait_.Tick(SectMoving());
    if (outcome == StopWait::Outcome::Stopped) {
        ++SectDeferred;
        // SectDropped rises inside the condition and stands before IsHero, so dropped attacks are
        // counted for other figures and past the log limit too.
        rig_.layers.chain->StartNext();
    } else if (outcome == StopWait::Outcome::Dropped && ++SectDropped < kMostLogs &&
               rig_.IsHero()) {
        Log::Info("[SECTDROP] bo don: van di {:.2f} m/s sau 0,5 s | t={:.2f}", rig_.motion.LocoMps,
                  Time::Now());
    }
}

void SectStopFirst::TickWaitingSkill() {
    constexpr float kPatienceBehindSkill = 1;
    SkillRelease& skills = *rig_.layers.skills;
    if (!skills.SkillPending()) {
        return;
    }
    const float waited = skills.PendingFor();
    const bool isBehindSkill = skills.PrevSkillBeforeRelease();
    // With SkillAct on, patience ends in the skill being started, even on the move: after 0.5 s,
    // or 1 s behind a skill that is not yet released. This test comes first, or the wait behind
    // that skill would have no limit.
    if (skills.options.SkillAct && waited > (isBehindSkill ? kPatienceBehindSkill : kPatience)) {
        ++SectDeferred;
        skills.StartPending(" (het cho, van ra chieu)");
    } else if (isBehindSkill) {
        return;
    } else if (!SectMoving()) {
        ++SectDeferred;
        skills.StartPending(" (hoan)");
    } else if (waited > kPatience) {
        ++SectDropped;
        skills.DropPending();
        Log::Info("[SECTSKILL] van di -> bo dong tac chieu");
    }
}

// A dash moves the hero by design, and a skill may be wound up on the move until 0.1 s after its
// release; neither counts as walking through a swing.
bool SectStopFirst::MayWalkOn() const {
    constexpr float kAfterRelease = 0.1f;
    return rig_.layers.locomotion->SectDashClip() || rig_.layers.skills->IsWindingUp(kAfterRelease);
}

}  // namespace Orvessa::Keepwright
