#include "combat/presentation/cast_presenter.hpp"

#include "combat/controls/battle_coordinates.hpp"
#include "combat/presentation/plain_cast.hpp"
#include "combat/signals.hpp"
#include "core/log.hpp"
#include "core/unicode.hpp"
#include "engine/scene/time.hpp"
#include "heroes/attack/skill/skill_release.hpp"
#include "heroes/figure/char_3d.hpp"
#include "screens/hero/battle/battle_strip.hpp"
#include "services/audio/audio_mix.hpp"
#include "sim/hero/peeks.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright::Combat {

using namespace Data::ZarnTarget;

std::string CastSummary(const Data::ZarnHeroSlot& skill, int hits, float heroHealth) {
    const std::string name = Unicode::ToUpper(skill.name);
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

void CastPresenter::OnCast(const CastReport& report) {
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
    if (cast.building) {
        cast.point = cast.building->Position();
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
        tally.lastSkillText = CastSummary(cast.skill, hits, controls_.link.Hero()->MaxHealth());
        tally.lastSkillT = Time::Now();
    }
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
    if (slot >= 0) {
        controls_.casts.Reject(slot, reason, /*local=*/false);
    }
}

Handle<Node> CastPresenter::UnitNear(Vec2 point) const {
    const std::vector<Sim::Unit>& units = controls_.link.sim->_units;
    Handle<Node> nearest;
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
