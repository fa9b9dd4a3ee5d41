/*
 * Turns requests for attacks into swings and runs the playing action through time. AttackRequests
 * notices a new request of the driver and hands it to the path chosen for the hero, which starts
 * the swing. ActionClock then moves rig_.action.atkT forward, stops it for a moment at the
 * contact, raises the events of fixed skills and ends the action when its length is used up. The
 * two meet only in the rig's shared action and layers.
 */
#include "heroes/attack/action_clock.hpp"

#include "heroes/attack/attack_chain.hpp"
#include "heroes/attack/combo_lead.hpp"
#include "heroes/attack/combo_phrases.hpp"
#include "heroes/attack/fixed_skills.hpp"
#include "heroes/attack/mx_attack.hpp"
#include "heroes/attack/sect_contact.hpp"
#include "heroes/attack/skill_release.hpp"
#include "heroes/blade/legacy_fx.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/room_effects/room_effects.hpp"
#include "heroes/signals.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroSlot;

// Seconds for which an attack, and each fixed skill, stands still at its contact.
constexpr float HITSTOP = 0.07f;
// Indexed by the skill's slot minus SK_A, as is SK_CONTACT.
constexpr std::array SK_HITSTOP = {0.09f, 0.05f, 0.14f};

}  // namespace

ActionClock::ActionClock(HeroRig& rig) : rig_(rig), fxMode_(HeroSwitches::FxMode()) {}

void ActionClock::Tick(float dt) {
    HeroAction& action = rig_.action;
    // A running combo keeps its own time, so none of the steps below may touch the action in that
    // frame.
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
    // Clears the marks of the action before. If contactDone stayed set, the new action would pass
    // its contact without a stop or an effect.
    if (action.atkT < SectContact::kFirstFrame) {
        action.contactDone = false;
        action.stopT = 0;
        action.skillPhase = 0;
    }
    if (action.PlaysFixedSkill()) {
        AttackEvents::fixedSkillTicked.Raise(rig_, action.actIdx - SK_A, action.atkT, dt);
    }
    // The frame that reaches the contact neither advances nor counts down the stop. Afterwards
    // 0.07 s at 0.02 s a frame holds for four frames, as the stop runs in plain dt and not at the
    // attack's speed.
    if (const float step = StepOf(dt); !StopsAtContact(step)) {
        if (action.stopT > 0) {
            action.stopT -= dt;
        } else {
            action.atkT += step;
        }
    }
    EndIfOver();
}

// Only the attack slot has a pace of its own: a skill clip in it follows the skill's wind-up, and
// a plain swing the chain's speed.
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
    // Sets the time exactly on the contact, however long the frame: 0.660 plus 0.016 becomes
    // 0.667, and the rest of the step is given up.
    action.atkT = contact;
    action.contactDone = true;
    if (isSkill) {
        // In mode 0 a skill still pauses for this one frame, and its landing is still announced;
        // just the longer stop and the room effect fall away.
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
    // An empty slot counts as over at once, so an action without a clip cannot hang.
    if (clip && action.atkT < (isSkill ? clip->length : rig_.layers.chain->AttackLen())) {
        return;
    }
    if (isSkill) {
        // Raised before the slot is reset, while actIdx still tells which skill has ended.
        AttackEvents::fixedSkillEnded.Raise(rig_, action.actIdx - SK_A);
    }
    action.Cut();
    action.actIdx = ATTACK;
}

// The path is chosen once, here, so the graph's core must be in place before this is built.
AttackRequests::AttackRequests(HeroRig& rig) : rig_(rig), path_(PathOf(rig)) {}

AttackRequests::Path AttackRequests::PathOf(const HeroRig& rig) {
    if (!rig.graph.core) {
        return Path::Chain;
    }
    if (HeroSwitches::MX_DOWN()) {
        return Path::Mx;
    }
    return ComboOptions::CHAIN() && rig.graph.core->coreSegs.size() >= 2 ? Path::Combo
                                                                         : Path::Chain;
}

void AttackRequests::Tick(float dt) {
    // Compares a counter, not the text, so the same attack asked for twice is noticed twice. If
    // the count rises by two between frames, only the latest request is taken.
    if (rig_.driver && rig_.driver->RequestCount != lastOnce_) {
        lastOnce_ = rig_.driver->RequestCount;
        Take(rig_.driver->LastRequest);
    }
    HeroLayers& layers = rig_.layers;
    if (path_ == Path::Combo) {
        layers.comboLead->Tick(dt);
    } else if (path_ == Path::Mx) {
        layers.mx->MxTick(dt);
    } else if (rig_.IsSect()) {
        layers.stopFirst->Tick(dt);
        layers.skills->SectReleaseTick();
    }
}

void AttackRequests::Take(std::string_view request) {
    const bool isBlow = request == "at01" || request == "at02";
    // The core sequence is a blow of the sabre, and shows no spell.
    const bool isAttack = isBlow || (request == "mg01" && path_ == Path::Chain);
    // A request that comes during a fixed skill is lost, not kept: lastOnce_ has already moved on.
    if (!isAttack || rig_.action.PlaysFixedSkill() || rig_.action.Sk24Active()) {
        return;
    }
    HeroLayers& layers = rig_.layers;
    if (path_ == Path::Combo) {
        layers.comboLead->Request();
    } else if (path_ == Path::Mx) {
        layers.mx->MxRequest();
    } else if (rig_.IsSect()) {
        layers.stopFirst->Request();
    } else {
        layers.chain->StartNext();
    }
}

void AttackRequests::LabRequest() {
    if (path_ == Path::Combo) {
        rig_.layers.combo->ComboRequest();
    } else {
        // Starts the action directly, with the clip now in the slot and without waiting for the
        // hero to stand.
        rig_.action.Start();
    }
}

bool AttackRequests::LabBusy() const {
    return rig_.layers.combo->ComboActive() || rig_.action.Plays();
}

}  // namespace Orvessa::Keepwright
