/*
 * Counts the frames in which a hero walks while it attacks, and shortens the skill wind-ups in
 * which that happens. The counting only reads the rig and sorts each walking frame into skill
 * wind-up, attack wind-up or afterwards; the totals gather in bladeStats, which logs them.
 * RndWindupDt acts on the same condition by handing back a longer time step for the action.
 */
#include "heroes/blade/cast_walk.hpp"

#include "base/battle_pieces.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/attack_chain.hpp"
#include "heroes/attack/skill_release.hpp"
#include "heroes/blade/blade_stats.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kMaxDiagnoses = 25;

// Seconds: a wind-up lasts until a little after its blow.
constexpr float kAfterRelease = 0.1f;
constexpr float kAfterContact = 0.08f;
constexpr float kShortestWindup = 0.3f;

/// Says why the hero walks in a skill's wind-up.
void CwDiag(const HeroRig& rig, const Clip& clip) {
    const Sim::Unit* unit = Stage::HeroUnit();
    // The cap holds for the whole process, so a long walk cannot flood the log.
    if (!unit || bladeStats.cwDiagN >= kMaxDiagnoses) {
        return;
    }
    ++bladeStats.cwDiagN;
    const Handle<Node> node = Stage::HeroNode();
    const Handle<BattleUnit> shown = node ? node->Get<BattleUnit>() : nullptr;
    // -1 marks a hero without a shown unit, as a distance is not negative.
    const float behind = shown ? Distance(node->Position(), shown->targetPosition()) : -1;
    using Format::Number;
    Log::Info("[CWDIAG] {} t={}/{} loco {} m/s | sim moving {} khoa {} | hinh cach sim {} | f {}",
              HeroClips::ShortName(clip), Number(rig.action.atkT, "0.00"),
              Number(rig.layers.skills->RelT(clip), "0.00"), Number(rig.motion.LocoMps, "0.00"),
              Format::Bool(unit->moving), Number(unit->zarnCastLock, "0.00"),
              Number(behind, "0.000"), Stage::RunningBattle()->frameCount);
}

void CountWalkingFrame(const HeroRig& rig) {
    ++bladeStats.CastWalkFrames;
    bladeStats.CwMeters += rig.motion.LocoMps * Time::Delta();

    const Clip& clip = rig.clips.slots[HeroSlot::ATTACK];
    const bool isSkill = HeroClips::IsSkill(clip);
    // A skill released at 0.60 s winds up until 0.70 s. An ordinary attack with contact at 0.15 s
    // would end at 0.23 s and is held to the minimum of 0.30 s.
    const float windup =
        isSkill ? rig.layers.skills->RelT(clip) + kAfterRelease
                : std::max(rig.layers.chain->SectContactS() + kAfterContact, kShortestWindup);
    if (rig.action.atkT >= windup) {
        ++bladeStats.CwAfter;
    } else if (isSkill) {
        ++bladeStats.CwSkillWindup;
        CwDiag(rig, clip);
    } else {
        ++bladeStats.CwAtkWindup;
    }
}

}  // namespace

void RndCastWalkCount(const HeroRig& rig) {
    if (!rig.IsSect() || !rig.IsHero()) {
        return;
    }
    if (rig.action.PlaysAttackSlot()) {
        ++bladeStats.CastFrames;
        if (!rig.motion.IsStopped()) {
            CountWalkingFrame(rig);
        }
    }
    // Asked outside the attack branch, so that a summary that falls due between two attacks is
    // still written.
    bladeStats.LogCastWalk();
}

float RndWindupDt(const HeroRig& rig, float step) {
    constexpr float kHurry = 2.5f;
    const Clip& clip = rig.clips.slots[HeroSlot::ATTACK];
    // The hurry ends when the hero stops or the clip reaches its release, so the blow itself and
    // what follows play at their usual pace.
    if (!rig.action.PlaysAttackSlot() || !HeroClips::IsSkill(clip) || rig.motion.IsStopped() ||
        rig.action.atkT >= rig.layers.skills->RelT(clip)) {
        return step;
    }
    ++bladeStats.WindupFastFrames;
    // A step of 0.02 s becomes 0.05 s, so a release at 0.60 s is reached after 0.24 s of walking.
    return step * kHurry;
}

}  // namespace Orvessa::Keepwright
