/*
 * Scripts the lab's missile skills, each as a caster, a target, a film and timed steps.
 * take.source chooses the form: the older one sequences the cast delay, the flight, the landing
 * and the reaction by hand, while the newer one hands a profile to ZARN_Vfx::PlaySkill.
 * SeqThienTruc and SeqPalmDragon differ just in the data that they give to SeqProjectile; SeqSlow
 * and SeqSword have steps of their own, for a walking target and for a stun.
 */
#include "devtools/effect_lab/script_steps.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A skill that throws missiles at one target.
struct LabMissile {
    std::string_view profile;
    std::string_view caster;
    std::string_view action;
    LabVolley volley;
    // Seconds from the caster's action to the first missile; the newer form does not read it.
    float castDelay = 0;
    // Just for the older form; at 0 the target is not tinted.
    float burns = 0;  ///< seconds
    float films = 0;  ///< seconds
};

// The skill is a copy, since the steps read it again after waits, when the caller's temporary is
// gone.
Steps SeqProjectile(Lab& lab, LabTake take, LabMissile skill) {
    const auto caster = lab.stage.Char(
        {.visual = skill.caster, .at = {-2, 0.1f}, .facing = {1.6f, 0}, .scale = 1.1f});
    const auto target =
        lab.stage.Char({.visual = LabCast::kSwordsman, .at = {1.6f, 0}, .facing = {-2, 0.1f}});
    Film(lab, take, skill.films);
    co_await Seconds(0.35f);
    LabStage::Anim(caster, skill.action);
    if (!take.source) {
        ZARN_Vfx::PlaySkill(skill.profile,
                            {.caster = caster, .target = target, .at = target->Feet()});
        co_return;
    }
    co_await Seconds(skill.castDelay);
    // Shoot's result is the wait until the landing, so that Land and the hit come as the missile
    // arrives.
    co_await Seconds(Shoot(lab, skill.volley, caster->Feet(), target->Feet()));
    Land(lab, skill.volley.visual, target->Feet());
    LabStage::Anim(target, SpriteAction::kHit);
    if (skill.burns > 0) {
        co_await TintFor({target}, LabTints::GOLD, skill.burns);
    }
}

/// Sends the older missile at a walking target, and waits for it to land.
Steps FreezeInOldForm(Lab& lab, Handle<ZARN_VfxHost> caster, Handle<ZARN_VfxHost> target) {
    constexpr LabVolley kIceSword{.visual = "TEMP_FX_SRC_111", .pixelsPerFrame = 40};
    // The target walks left at 0.55 units a second, so 0.165 is 0.3 seconds of its way: the
    // missile is aimed where it will be.
    constexpr float kWalksMeanwhile = 0.165f;
    co_await Seconds(0.26f);
    const Vec3 aim = target->Feet() - kRight * kWalksMeanwhile;
    co_await Seconds(Shoot(lab, kIceSword, caster->Feet(), aim));
    Land(lab, kIceSword.visual, target->Feet());
    LabStage::Tint(target, LabTints::CYAN);
}

Steps FreezeWithProfile(Handle<ZARN_VfxHost> caster, Handle<ZARN_VfxHost> target) {
    // The same reckoning with 0.55 seconds of walking: 0.55 * 0.55 = 0.3025.
    constexpr float kWalksMeanwhile = 0.3025f;
    ZARN_Vfx::PlaySkill(
        "VFX_ICE_SWORD_01",
        {.caster = caster, .target = target, .at = target->Feet() - kRight * kWalksMeanwhile});
    // Keeps SeqSlow waiting, so that its hit and slowdown follow the cast by 0.76 seconds.
    co_await Seconds(0.76f);
}

}  // namespace

Steps SeqThienTruc(Lab& lab, LabTake take) {
    return SeqProjectile(
        lab, std::move(take),
        {.profile = "VFX_THIENTRUC_BLADE_01",
         .caster = LabCast::kSabreHero,
         .action = SpriteAction::kAttack,
         .volley = {.visual = "TEMP_FX_SRC_27", .pixelsPerFrame = 40, .count = 2, .apart = 0.12f},
         .castDelay = 0.3f,
         .films = 3});
}

Steps SeqPalmDragon(Lab& lab, LabTake take) {
    return SeqProjectile(lab, std::move(take),
                         {.profile = "VFX_PALM_DRAGON_01",
                          .caster = LabCast::kPalmHero,
                          .action = SpriteAction::kMagic,
                          .volley = {.visual = "TEMP_FX_SRC_128", .pixelsPerFrame = 60},
                          .castDelay = 0.36f,
                          .burns = 2,
                          .films = 3.6f});
}

Steps SeqSlow(Lab& lab, LabTake take) {
    const auto caster = lab.stage.Char(
        {.visual = LabCast::kSwordHero, .at = {-2.2f, 0.1f}, .facing = {1.6f, 0}, .scale = 1.1f});
    const auto target = lab.stage.Char({.visual = LabCast::kSwordsman,
                                        .at = {2.4f, 0.05f},
                                        .facing = {-2, 0.1f},
                                        .loop = SpriteAction::kWalk});
    // Kept as a handle because the slowdown below changes the speed of this component.
    const auto walker = target->GetNode()->Add<LabWalker>(Vec2(-0.55f, 0));
    Film(lab, take, 3.8f);
    co_await Seconds(0.3f);
    LabStage::Anim(caster, SpriteAction::kMagic);
    co_await (take.source ? FreezeInOldForm(lab, caster, target)
                          : FreezeWithProfile(caster, target));

    LabStage::Anim(target, SpriteAction::kHit);
    // From 0.55 to 0.275 units a second for 1.5 seconds, in both forms; the doubling below undoes
    // it exactly.
    walker->vel /= 2.0f;
    co_await Seconds(1.5f);
    walker->vel *= 2.0f;
    LabStage::Tint(target, kWhite);
}

Steps SeqSword(Lab& lab, LabTake take) {
    constexpr LabVolley kSwords{
        .visual = "TEMP_FX_SRC_171", .pixelsPerFrame = 70, .count = 3, .apart = 0.1f};
    const auto caster = lab.stage.Char(
        {.visual = LabCast::kSwordHero, .at = {-1.9f, 0.1f}, .facing = {1.2f, 0}, .scale = 1.1f});
    const auto target =
        lab.stage.Char({.visual = LabCast::kSwordsman, .at = {1.3f, 0}, .facing = {-2, 0.1f}});
    Film(lab, take, 3.4f);
    co_await Seconds(0.3f);
    LabStage::Anim(caster, SpriteAction::kAttack);
    if (!take.source) {
        ZARN_Vfx::PlaySkill("VFX_FLYING_SWORD_01",
                            {.caster = caster, .target = target, .at = target->Feet()});
        co_return;
    }
    co_await Seconds(0.42f);
    co_await Seconds(Shoot(lab, kSwords, caster->Feet(), target->Feet()));
    Land(lab, kSwords.visual, target->Feet());
    LabStage::Anim(target, SpriteAction::kHit);
    // A looping source that stays in place never ends by itself, so it is destroyed below; the
    // handle is empty if the frame set is missing.
    const auto st = lab.stage.Src(
        {.visual = "TEMP_FX_SRC_STATE", .action = "stun", .at = target->Head(), .loop = true});
    co_await Seconds(1);
    if (st) {
        st->GetNode()->Destroy();
    }
}

}  // namespace Orvessa::Keepwright
