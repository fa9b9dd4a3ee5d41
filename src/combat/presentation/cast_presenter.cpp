/*
 * Turns each report of the simulation's casts into visuals, sounds, signals, counters and log
 * lines. OnCast sends a refusal straight to Refused; for other phases Describe resolves nodes and
 * world points, and then Started or Resolved takes the cast. Started offers it to the heal, the
 * crescent, the fixed clips and at last the plain show, and the first to accept it ends the
 * search. Resolved lets the crescent take its hits, or else has FixedSkillShow show the damage,
 * which for a fixed clip rests on the total that Play noted when the cast began.
 */
#include "combat/presentation/cast_presenter.hpp"

#include "combat/controls/picking.hpp"
#include "combat/presentation/event_presenter.hpp"
#include "combat/presentation/plain_cast.hpp"
#include "combat/signals.hpp"
#include "core/log.hpp"
#include "core/unicode.hpp"
#include "effects/numbers/damage_feedback.hpp"
#include "effects/numbers/held_numbers.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/fixed_skills.hpp"
#include "heroes/attack/release_times.hpp"
#include "heroes/attack/skill_release.hpp"
#include "heroes/crescent/charged_crescent.hpp"
#include "heroes/crescent/heal_seal.hpp"
#include "heroes/figure/char_3d.hpp"
#include "screens/hero/battle/battle_strip.hpp"
#include "services/audio/audio_mix.hpp"
#include "sim/hero/aim.hpp"
#include "skills/spear/tv_vfx_3d.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright::Combat {

using namespace Data::ZarnTarget;

// ---- HeroSkillShow

namespace {

constexpr std::string_view kHealSkill = "SKILL_SL_DAO_26";

}  // namespace

bool HeroSkillShow::StartHeal(const HeroCast& cast) const {
    const Handle<ZARN_Char3D> hero = ZARN_Char3D::Hero();
    // Every condition is tested before anything is played, so false leaves the cast untouched for
    // the next presentation.
    if (!ZARN_Char3D::SK24() || cast.skill.skillId != kHealSkill || !hero || !cast.figure) {
        return false;
    }
    hero->Layers().heal->Sk26Play();
    Log::Info("[ZARN_HUD] THI TRIEN SK26 f={}", link_.sim->frameCount);
    return true;
}

bool HeroSkillShow::AcceptCrescent(const HeroCast& cast) const {
    ChargedCrescent* const crescent = casts_.CrescentOf(cast.slot);
    if (crescent == nullptr || !cast.figure || !Sim::IsAimedByDirection(cast.skill.targetMode)) {
        return false;
    }
    crescent->Sk24Accept(cast.origin, cast.point);
    Log::Info("[ZARN_HUD] THI TRIEN SK24{} slot{} f={}",
              link_.sim->ZarnInAutoCast() ? " (AUTO)" : "", cast.slot + 1, link_.sim->frameCount);
    return true;
}

// The list comes from the simulation's last hits and skips an index without a node or a building,
// so it can be shorter than `hits`, which only reaches the log. An empty list is confirmed too.
bool HeroSkillShow::ConfirmCrescent(int slot, int hits) {
    ChargedCrescent* const crescent = casts_.CrescentOf(slot);
    if (crescent == nullptr) {
        return false;
    }
    const Battle& sim = *link_.sim;
    std::vector<CrescentTarget> targets;
    for (const int index : sim.zarnLastHits) {
        const Handle<Node> node = Stage::BuildingNodeAt(index);
        if (node && InRange(index, sim._buildings)) {
            targets.push_back({.obj = node, .master = sim._buildings[index].IsZarnMaster()});
        }
    }
    crescent->Sk24Confirm(targets, sim.zarnLastDmg);
    ++sk24HitLists;
    sk24HitTargets += Count(targets);
    Log::Info("[ZARN_HUD] TRUNG SK24 hits={} doi tuong={} f={}", hits, targets.size(),
              sim.frameCount);
    return true;
}

void HeroSkillShow::RejectCrescent(int slot) const {
    if (ChargedCrescent* const crescent = casts_.CrescentOf(slot)) {
        crescent->Sk24Reject();
    }
}

// ---- FixedSkillShow

namespace {

// Play and ShowDamage both depend on this, and the answer decides where the damage is read from:
// the running total or the last blow.
bool HasFixedClip(const HeroCast& cast) {
    return ZARN_Char3D::On() && ZARN_Char3D::SKILL() && SkillIndexOf(cast.skill.skillId) >= 0;
}

/// The numbers of one blow. The spear's whirl is seen to strike twice, so each half shows alone.
std::vector<float> NumbersOf(const HeroCast& cast, float damage) {
    if (!ZARN_TvVfx3D::Flag() || cast.skill.skillId != "SKILL_TV_38") {
        return {damage};
    }
    // The second part takes the remainder, so rounding loses nothing: 90.6 shows as 45 and 45.6.
    const auto half = static_cast<float>(RoundToInt(damage / 2));
    return {half, damage - half};
}

}  // namespace

bool FixedSkillShow::Play(const HeroCast& cast) {
    const Handle<ZARN_Char3D> hero = ZARN_Char3D::Hero();
    if (!cast.figure || !hero || !HasFixedClip(cast)) {
        return false;
    }
    // Noted before the clip starts, so that damage dealt earlier is not counted for this cast.
    skDmgPrev_ = link_.sim->stats.zarnHeroSkillDamage;
    // The radius is in battle units, so a point on the rim and the centre are both mapped and
    // measured in the world; a negative radius counts as 0.
    const Vec2 rim(std::max(cast.skill.radius, 0.0f), 0);
    const bool started = hero->Layers().fixedSkills->PlaySkill(
        SkillIndexOf(cast.skill.skillId),
        {.SkillTarget = cast.point,
         .SkillDir = cast.point - cast.figure->Position(),
         .SkillLen = cast.skill.lineLength,
         .SkillRadius = Distance(BattleToWorld(rim), BattleToWorld({0, 0})),
         .SkillTargetObj = cast.building});
    if (started) {
        FaceAndStrike(cast);
    }
    return started;
}

float FixedSkillShow::DamageOf(const HeroCast& cast) {
    using namespace Data::ZarnTarget;
    if (!HasFixedClip(cast)) {
        const bool harms = cast.skill.targetMode != SELF && cast.skill.targetMode != TARGET_ALLY;
        return harms ? link_.sim->zarnLastDmg : 0;
    }
    const double total = link_.sim->stats.zarnHeroSkillDamage;
    // Reading moves the mark: from 500 to 620 gives 120, and a second call would give 0. Call it
    // once for a landed cast.
    return static_cast<float>(total - std::exchange(skDmgPrev_, total));
}

void FixedSkillShow::ShowDamage(const HeroCast& cast, int hits) {
    const float damage = hits > 0 ? DamageOf(cast) : 0;
    if (damage <= 0) {
        return;
    }
    if (const Handle<ZARN_Char3D> hero = ZARN_Char3D::Hero(); hero && HasFixedClip(cast)) {
        Handle<Node>& struck = hero->Layers().fixedSkills->aim.SkillTargetObj;
        // A target that the clip already has is kept; the building from the report only fills an
        // empty one.
        struck = struck ? struck : cast.building;
    }
    ++Hero3DHits;
    for (const float number : NumbersOf(cast, damage)) {
        // Captured by value, because a holder may run it after this call and its cast are gone.
        const auto show = [number, hits, at = cast.point, building = cast.building] {
            ZARN_DamageFeedback::Hit(ZARN_DamageFeedback::Kind::Skill, at, number,
                                     hits >= 2 ? fmt::format("  ×{}", hits) : "", building);
        };
        // A number that no holder takes is shown at once.
        if (!NumberHolders::Offer({.show = show, .isSkill = true, .skillId = cast.skill.skillId})) {
            ++ShownBeforeContact;
            show();
        }
    }
}

std::string CastSummary(const Data::ZarnHeroSlot& skill, int hits, float heroHealth) {
    const std::string name = Unicode::ToUpper(skill.name);
    // The order matters: a heal wins over a buff, and an ally skill that reached nobody reads ×0
    // and not as a miss. A 20% heal for a hero of 1500 health gives +300.
    if (skill.targetMode == SELF && skill.healPct > 0) {
        return fmt::format("{}  +{} MÁU", name, RoundToInt(skill.healPct * heroHealth / 100));
    }
    if (skill.targetMode == SELF && skill.buffSec > 0) {
        return fmt::format("{}  +{}% CÔNG ×{}", name, RoundToInt(skill.buffPct), hits);
    }
    if (skill.targetMode == TARGET_ALLY) {
        return fmt::format("{}  HỒI ×{}", name, hits);
    }
    if (hits == 0) {
        return name + "  (trượt)";
    }
    return hits == 1 ? name : fmt::format("{}  ×{}", name, hits);
}

// ---- CastPresenter

void CastPresenter::OnCast(const CastReport& report) {
    // A refusal is handled before the checks below, since it needs neither the hero nor a slot
    // within range.
    if (report.phase == Sim::CastPhase::kRefused) {
        Refused(report.slot, report.reason);
        return;
    }
    const Sim::Unit* hero = controls_.link.Hero();
    if (hero == nullptr || !InRange(report.slot, hero->unit.zarnSlots)) {
        return;
    }
    const HeroCast cast = Describe(report, hero->unit.zarnSlots[report.slot]);
    if (report.phase == Sim::CastPhase::kAccepted) {
        Started(report, cast);
    } else {
        Resolved(cast, report.reason);
    }
}

HeroCast CastPresenter::Describe(const CastReport& report, const Data::ZarnHeroSlot& skill) const {
    HeroCast cast{.slot = report.slot,
                  .skill = skill,
                  .figure = Stage::UnitNodeAt(controls_.link.sim->ZarnHeroIndex()),
                  .building = Stage::BuildingNodeAt(report.building),
                  .ally = skill.targetMode == TARGET_ALLY ? UnitNear(report.point) : Handle<Node>(),
                  .origin = BattleToWorld(report.origin),
                  .point = BattleToWorld(report.point)};
    // A node's own position beats the reported point: building, then ally, then the hero itself. A
    // direction is turned into the far end of the line: from (10, 10) along (1, 0) with a length
    // of 6 it is (16, 10), before the mapping to the world.
    if (cast.building) {
        cast.point = FigureOf(cast.building)->Position();
    } else if (cast.ally) {
        cast.point = cast.ally->Position();
    } else if (skill.targetMode == SELF) {
        cast.point = cast.figure ? cast.figure->Position() : cast.origin;
    } else if (Sim::IsAimedByDirection(skill.targetMode)) {
        cast.point = BattleToWorld(report.origin + report.point * skill.lineLength);
    }
    return cast;
}

void CastPresenter::Started(const CastReport& report, const HeroCast& cast) {
    const Battle& sim = *controls_.link.sim;
    if (Sim::IsAimedByDirection(cast.skill.targetMode)) {
        controls_.moves.lastBattleDir = report.point;
    }
    if (ZARN_AudioMix::On()) {
        ZARN_AudioMix::Mark("CAST:" + cast.skill.skillId);
    }
    // Raised and counted before the presentations are tried, since the heal and the crescent
    // return early.
    CastEvents::shown.Raise();
    ++castsShown;
    if (cast.figure) {
        HeroSkills::showSeal(cast.figure, cast.skill.skillId);
    }
    autoShown += sim.ZarnInAutoCast() ? 1 : 0;
    if (heroSkills.StartHeal(cast) || heroSkills.AcceptCrescent(cast)) {
        return;
    }
    if (!fixedSkills.Play(cast)) {
        ShowPlainCast(cast);
    }
    Log::Info("[ZARN_HUD] THI TRIEN{} slot{} {} ({}) f={}", sim.ZarnInAutoCast() ? " (AUTO)" : "",
              cast.slot + 1, cast.skill.skillId, TargetModeName(cast.skill.targetMode),
              sim.frameCount);
}

void CastPresenter::Resolved(const HeroCast& cast, int hits) {
    if (BattleStrip::instance) {
        BattleStrip::Tally& tally = BattleStrip::instance->tally;
        // OnCast has checked that the hero exists, so it is not tested again here.
        tally.lastSkillText = CastSummary(cast.skill, hits, controls_.link.Hero()->MaxHealth());
        tally.lastSkillT = Time::Now();
    }
    // Raised for a miss too, and before the crescent's early return.
    CastEvents::landed.Raise(cast.slot);
    if (heroSkills.ConfirmCrescent(cast.slot, hits)) {
        return;
    }
    fixedSkills.ShowDamage(cast, hits);
    Log::Info("[ZARN_HUD] TRUNG slot{} hits={} f={}", cast.slot + 1, hits,
              controls_.link.sim->frameCount);
}

void CastPresenter::Refused(int slot, int reason) {
    heroSkills.RejectCrescent(slot);
    if (reason == Battle::ZARN_REJ_INTERRUPT) {
        ++Interrupts;
        if (const Handle<ZARN_Char3D> hero = ZARN_Char3D::Hero()) {
            hero->Layers().skills->InterruptSkill();
        }
    }
    // A negative slot has no entry to reject, yet its interruption above still counts.
    if (slot >= 0) {
        controls_.casts.Reject(slot, reason, /*local=*/false);
    }
}

Handle<Node> CastPresenter::UnitNear(Vec2 point) const {
    const std::vector<Sim::Unit>& units = controls_.link.sim->_units;
    Handle<Node> nearest;
    // In battle units. It shrinks to each closer unit, so with gaps of 0.5 and 0.3 the second
    // wins; a tie keeps the first, and nobody within 0.6 gives an empty handle.
    float reach = 0.6f;
    for (const Stage::BattlePiece& piece : Stage::Units()) {
        if (!piece.node || !InRange(piece.index, units)) {
            continue;
        }
        if (const float gap = Distance(ToVec(units[piece.index].position), point); gap < reach) {
            reach = gap;
            nearest = piece.node;
        }
    }
    return nearest;
}

}  // namespace Orvessa::Keepwright::Combat
