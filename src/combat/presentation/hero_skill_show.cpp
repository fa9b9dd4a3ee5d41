/*
 * Passes casts on to the 3D figure's heal and charged crescent. The heal is a single call, while a
 * crescent is accepted first and then either confirmed with its targets or rejected. Those three
 * steps find the crescent by its slot in the cast channel, and a slot without one is left alone.
 */
#include "combat/presentation/hero_skill_show.hpp"

#include "core/log.hpp"
#include "heroes/crescent/charged_crescent.hpp"
#include "heroes/crescent/heal_seal.hpp"
#include "heroes/figure/char_3d.hpp"
#include "sim/hero/peeks.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright::Combat {

namespace {

constexpr std::string_view kHealSkill = "SKILL_SL_DAO_26";

}  // namespace

bool HeroSkillShow::StartHeal(const HeroCast& cast) const {
    const Handle<ZARN_Char3D> hero = ZARN_Char3D::Hero();
    // The SK24 switch governs the heal as well as the crescent.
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

bool HeroSkillShow::ConfirmCrescent(int slot, int hits) {
    ChargedCrescent* const crescent = casts_.CrescentOf(slot);
    if (crescent == nullptr) {
        return false;
    }
    const Battle& sim = *link_.sim;
    std::vector<CrescentTarget> targets;
    for (const int index : sim.zarnLastHits) {
        const Handle<Node> node = Stage::BuildingNodeAt(index);
        // A hit without a node, or outside the building list, is left out, so there may be fewer
        // targets than hits: with hits on 3 and 7 and no node for 7, only 3 is passed on. The
        // crescent is confirmed even if no target remains, so that it does not wait for an answer.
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

}  // namespace Orvessa::Keepwright::Combat
