/*
 * Starts and ends the hero's slot skills by driving the rig's shared action, and raises
 * AttackEvents at both ends. Nothing here remembers which skill runs: the queries read it back
 * from rig_.action, so they follow whatever that action does. Only the latest aim is stored.
 */
#include "heroes/attack/fixed_skills.hpp"

#include "heroes/figure/hero_models.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/signals.hpp"

namespace Orvessa::Keepwright {

using HeroSlot::SK_A;

bool FixedSkills::PlaySkill(int skill, const Aim& wanted) {
    if (!Has(skill)) {
        return false;
    }
    // Comes after the Has test, so a refused skill leaves the running one alone, and before Start,
    // so the old skill's end is raised under its own index.
    Interrupt();
    HeroAction& action = rig_.action;
    action.Start(SK_A + skill);
    action.contactDone = false;
    action.skillPhase = 0;

    aim = wanted;
    aim.SkillDir = LengthSquared(aim.SkillDir) > 1e-8f ? Normalized(aim.SkillDir) : kRight;
    const Vec3 toTarget = aim.SkillTarget - rig_.Position();
    // A target nearer than 0.001 gives no usable direction, so the hero then faces along SkillDir.
    // Otherwise skillFace keeps the full distance and is not normalized.
    action.skillFace = LengthSquared(toTarget) < 1e-6f ? aim.SkillDir : toTarget;
    AttackEvents::fixedSkillBegan.Raise(rig_, skill);
    return true;
}

void FixedSkills::Interrupt() {
    if (rig_.action.PlaysFixedSkill()) {
        // Raised before Cut, because SkillIdx reads the index from the action that is still
        // playing.
        AttackEvents::fixedSkillEnded.Raise(rig_, SkillIdx());
        rig_.action.Cut();
    }
}

float FixedSkills::SkillLen0(int skill) const {
    constexpr float kWithoutClip = 3;
    return Has(skill) ? rig_.clips.Len(SK_A + skill) : kWithoutClip;
}

int FixedSkills::SkillIdx() const {
    return rig_.action.PlaysFixedSkill() ? rig_.action.actIdx - SK_A : -1;
}

bool FixedSkills::SkillBeforeContact() const {
    return rig_.action.PlaysFixedSkill() && !rig_.action.contactDone;
}

bool FixedSkills::Has(int skill) const {
    // The sign is tested first: SK_A plus a negative skill could still land on a valid slot that
    // is not a skill's.
    return skill >= 0 && InRange(SK_A + skill, rig_.clips.slots) && rig_.clips.slots[SK_A + skill];
}

std::array<float, 3> SK_CONTACT() {
    if (HeroSwitches::NATIVE()) {
        return {0.625f, 0.625f, 0.625f};
    }
    if (HeroSwitches::NIGHT()) {
        const bool isQuick = HeroSwitches::NightModel() == "3";
        return {0.9f, 1.2333333f, isQuick ? 0.43333334f : 0.93333334f};
    }
    return {1.2f, 1.6666666f, 0.93333334f};
}

}  // namespace Orvessa::Keepwright
