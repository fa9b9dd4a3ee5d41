/*
 * Tells when the hero's normal attack lands, plays a fixed skill at a point on the ground and adds
 * up the contacts shown so far.
 */
#include "autopilot/scenarios/looks/hero_views.hpp"

#include "heroes/attack/modular/mx_attack.hpp"
#include "heroes/attack/modular/mx_stats.hpp"
#include "heroes/attack/sect/attack_chain.hpp"
#include "heroes/attack/skill/fixed_skills.hpp"
#include "skills/timeline/move_timeline.hpp"

namespace Orvessa::Keepwright {

float BlowTime(const ZARN_Char3D& figure) {
    const HeroRig& rig = figure.Rig();
    return rig.graph.core ? rig.layers.mx->MxContactT() : AttackChain::ContactS();
}

void PlayAtGround(ZARN_Char3D& figure, int skill, Vec2 direction, float metres) {
    constexpr float kRadius = 1.8f;  // metres
    // Only the direction counts, not its length: (0.3, -1) and (0.6, -2) give the same target,
    // `metres` away from the figure.
    const Vec3 way = Normalized(Vec3(direction, 0));
    const HeroRig& rig = figure.Rig();
    rig.layers.fixedSkills->PlaySkill(skill, {.SkillTarget = rig.Position() + way * metres * rig.M,
                                              .SkillDir = way,
                                              .SkillLen = 5,
                                              .SkillRadius = kRadius * rig.M});
}

int ContactsShown() {
    // Normal attacks and skills keep separate counters, so a caller compares two sums.
    return MxStats::MxContacts + ZARN_TLSkillFx::Contacts;
}

}  // namespace Orvessa::Keepwright
