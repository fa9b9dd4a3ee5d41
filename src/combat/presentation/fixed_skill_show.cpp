/*
 * Plays the skills with a fixed clip on the 3D hero, and works out and shows the damage of casts
 * in general. Play notes the battle's running total of skill damage before the clip starts, and
 * ShowDamage later takes the rise since then as that cast's damage. Casts without such a clip use
 * the simulation's last damage instead.
 */
#include "combat/presentation/fixed_skill_show.hpp"

#include "combat/controls/battle_coordinates.hpp"
#include "combat/presentation/plain_cast.hpp"
#include "effects/numbers/damage_feedback.hpp"
#include "effects/numbers/number_holders.hpp"
#include "heroes/attack/skill/fixed_skills.hpp"
#include "heroes/attack/skill/skill_keys.hpp"
#include "heroes/figure/char_3d.hpp"
#include "skills/spear/tv_vfx_3d.hpp"

namespace Orvessa::Keepwright::Combat {

namespace {

bool HasFixedClip(const HeroCast& cast) {
    return ZARN_Char3D::On() && ZARN_Char3D::SKILL() && SkillIndexOf(cast.skill.skillId) >= 0;
}

/// The numbers of one blow. The spear's whirl is seen to strike twice, so each half shows alone.
std::vector<float> NumbersOf(const HeroCast& cast, float damage) {
    if (!ZARN_TvVfx3D::Flag() || cast.skill.skillId != "SKILL_TV_38") {
        return {damage};
    }
    const auto half = static_cast<float>(RoundToInt(damage / 2));
    // The second half is the remainder, so the two add up to the blow: 25.4 gives 13 and 12.4.
    return {half, damage - half};
}

}  // namespace

bool FixedSkillShow::Play(const HeroCast& cast) {
    const Handle<ZARN_Char3D> hero = ZARN_Char3D::Hero();
    if (!cast.figure || !hero || !HasFixedClip(cast)) {
        return false;
    }
    skDmgPrev_ = link_.sim->stats.zarnHeroSkillDamage;
    // The radius is in battle units, so a point at that distance and the origin are both mapped to
    // the world and measured there. A negative radius counts as 0.
    const Vec2 rim(std::max(cast.skill.radius, 0.0f), 0);
    const bool started = hero->Layers().fixedSkills->PlaySkill(
        SkillIndexOf(cast.skill.skillId),
        {.SkillTarget = cast.point,
         .SkillDir = cast.point - cast.figure->Position(),
         .SkillLen = cast.skill.lineLength,
         .SkillRadius = Distance(BattleToWorld(rim), BattleToWorld({0, 0})),
         .SkillTargetObj = cast.building});
    // Only for a started clip, because ShowPlainCast makes the figure strike by itself.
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
    // Reading the rise also settles it: with 380 noted and a total of 500 this gives 120, and a
    // second call gives 0. The subtraction is done in double, before narrowing.
    return static_cast<float>(total - std::exchange(skDmgPrev_, total));
}

void FixedSkillShow::ShowDamage(const HeroCast& cast, int hits) {
    const float damage = hits > 0 ? DamageOf(cast) : 0;
    if (damage <= 0) {
        return;
    }
    if (const Handle<ZARN_Char3D> hero = ZARN_Char3D::Hero(); hero && HasFixedClip(cast)) {
        Handle<Node>& struck = hero->Layers().fixedSkills->aim.SkillTargetObj;
        struck = struck ? struck : cast.building;
    }
    ++Hero3DHits;
    for (const float number : NumbersOf(cast, damage)) {
        // Captures copies, since a holder may run it after the cast is gone.
        const auto show = [number, hits, at = cast.point, building = cast.building] {
            ZARN_DamageFeedback::Hit(ZARN_DamageFeedback::Kind::Skill, at, number,
                                     hits >= 2 ? fmt::format("  ×{}", hits) : "", building);
        };
        if (!NumberHolders::Offer({.show = show, .isSkill = true, .skillId = cast.skill.skillId})) {
            ++ShownBeforeContact;
            show();
        }
    }
}

}  // namespace Orvessa::Keepwright::Combat
