/*
 * Decides when an attack or skill may start on a figure that may still be walking, and ends swings
 * that walking has overtaken. Request starts an attack, sets it waiting or leaves it out, and Tick
 * settles whatever waits. Two switches act apart: one covers the waiting and the cut of a swing
 * during a walk, the other only the cut after contact.
 */
#include "heroes/attack/sect/sect_stop_first.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/log_quota.hpp"
#include "heroes/attack/sect/attack_chain.hpp"
#include "heroes/attack/skill/skill_release.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/gait/locomotion.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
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

void SectStopFirst::Request() {
    static LogQuota sectWaitLogs(kMostLogs);
    // A busy skill comes first, and the attack is not set waiting, so it does not play afterwards
    // either.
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
    // The later of two limits holds: a contact at 0.27 s allows the cut from 0.35 s, while one at
    // 0.15 s would give 0.23 s and is raised to 0.3 s.
    if (action.PlaysAttackSlot() && rig_.motion.moving && !rig_.layers.skills->PlaysSkillClip() &&
        action.atkT >= std::max(rig_.layers.chain->SectContactS() + kAfterContact, kEarliest)) {
        action.Cut();
        ++MoveCuts;
    }
}

void SectStopFirst::SectStopFirstTick(float dt) {
    constexpr float kLongestWalk = 0.04f;
    TickWaitingAttack();
    TickWaitingSkill();

    const bool walksInSwing = rig_.action.PlaysAttackSlot() && SectMoving() && !MayWalkOn();
    sectMoveInClip_ = walksInSwing ? sectMoveInClip_ + dt : 0;
    // Only unbroken walking counts, since a stop sets the sum back to 0. With frames of 0.0167 s
    // the sum is 0.033 after two and 0.05 after three, so the third one cuts.
    if (sectMoveInClip_ > kLongestWalk) {
        sectMoveInClip_ = 0;
        rig_.action.Cut();
        ++SectCut;
    }
}

void SectStopFirst::TickWaitingAttack() {
    // This must come before the wait is ticked, or the stop would start the attack over the
    // running skill.
    if (!SectMoving() && rig_.layers.skills->SectSkillBusy()) {
        wait_.Cancel();
    }
    const StopWait::Outcome outcome = wait_.Tick(SectMoving());
    if (outcome == StopWait::Outcome::Stopped) {
        ++SectDeferred;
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
    // The order of the cases matters. With SkillAct an overdue skill starts even while walking,
    // after 0.5 s, or 1 s behind another skill. Otherwise one behind another skill keeps waiting
    // even when the hero stands. The drop at the end is therefore reached only without SkillAct.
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

bool SectStopFirst::MayWalkOn() const {
    constexpr float kAfterRelease = 0.1f;
    return rig_.layers.locomotion->SectDashClip() || rig_.layers.skills->IsWindingUp(kAfterRelease);
}

}  // namespace Orvessa::Keepwright
