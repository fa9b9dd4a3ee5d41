#include "heroes/attack/action_clock.hpp"

#include "heroes/attack/combo/combo_phrases.hpp"
#include "heroes/attack/sect/attack_chain.hpp"
#include "heroes/attack/sect/sect_contact.hpp"
#include "heroes/attack/signals.hpp"
#include "heroes/attack/skill/skill_release.hpp"
#include "heroes/blade/legacy/legacy_fx.hpp"
#include "heroes/blade/skill_contact.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/figure/hero_switches.hpp"
#include "heroes/room_effects/room_effects.hpp"

namespace Orvessa::Keepwright {

namespace {

using namespace HeroSlot;

// Seconds for which an attack, and each fixed skill, stands still at its contact.
constexpr float HITSTOP = 0.07f;
constexpr std::array SK_HITSTOP = {0.09f, 0.05f, 0.14f};

}  // namespace

ActionClock::ActionClock(HeroRig& rig) : rig_(rig), fxMode_(HeroSwitches::FxMode()) {}

void ActionClock::Tick(float dt) {
    HeroAction& action = rig_.action;
    if (rig_.layers.combo->ComboActive() && action.actIdx == ATTACK) {
        rig_.layers.combo->ComboTick(dt);
        return;
    }
    if (action.PlaysAttackSlot()) {
        rig_.layers.sectContact->SectAttackTick(action.atkT);
    }
    if (!action.Plays()) {
        return;
    }
    if (action.atkT < SectContact::kFirstFrame) {
        action.contactDone = false;
        action.stopT = 0;
        action.skillPhase = 0;
    }
    if (action.PlaysFixedSkill()) {
        AttackEvents::fixedSkillTicked.Raise(rig_, action.actIdx - SK_A, action.atkT, dt);
    }
    if (const float step = StepOf(dt); !StopsAtContact(step)) {
        if (action.stopT > 0) {
            action.stopT -= dt;
        } else {
            action.atkT += step;
        }
    }
    EndIfOver();
}

float ActionClock::StepOf(float dt) const {
    if (rig_.action.actIdx != ATTACK) {
        return dt;
    }
    return HeroClips::IsSkill(rig_.clips.slots[ATTACK]) ? rig_.layers.skills->SkillWindupDt(dt)
                                                        : dt * rig_.layers.chain->AtkVisSpeed();
}

bool ActionClock::StopsAtContact(float step) {
    HeroAction& action = rig_.action;
    const bool isSkill = action.PlaysFixedSkill();
    // Without the oldest effects, an attack runs through its contact.
    if (action.contactDone || (!isSkill && fxMode_ <= 0)) {
        return false;
    }
    const int skill = action.actIdx - SK_A;
    const float contact = isSkill ? SK_CONTACT().at(skill) : AttackChain::ContactS();
    if (action.atkT + step < contact) {
        return false;
    }
    action.atkT = contact;
    action.contactDone = true;
    if (isSkill) {
        action.stopT = fxMode_ != 0 ? SK_HITSTOP.at(skill) : 0;
        AttackEvents::fixedSkillLanded.Raise(rig_, skill);
        if (fxMode_ != 0) {
            rig_.layers.roomEffects->ContactSkill(skill);
        }
    } else {
        action.stopT = HITSTOP;
        rig_.layers.legacyFx->Contact();
    }
    return true;
}

void ActionClock::EndIfOver() {
    HeroAction& action = rig_.action;
    const bool isSkill = action.actIdx > ATTACK;
    const Clip& clip = rig_.clips.slots.at(action.actIdx);
    if (clip && action.atkT < (isSkill ? clip->length : rig_.layers.chain->AttackLen())) {
        return;
    }
    if (isSkill) {
        AttackEvents::fixedSkillEnded.Raise(rig_, action.actIdx - SK_A);
    }
    action.Cut();
    action.actIdx = ATTACK;
}

}  // namespace Orvessa::Keepwright
