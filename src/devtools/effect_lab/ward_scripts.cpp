/*
 * Two timed scenes in which swordsmen strike a defender under a protective effect. Each places its
 * figures, starts the film and then waits between its steps, so those waits decide where in the
 * film a blow falls. The flag take.source chooses how the protection is shown: as looping visuals
 * put on the stage at a fixed spot, or through ZARN_Vfx, which is handed the figures themselves.
 */
#include "devtools/effect_lab/crowd.hpp"
#include "devtools/effect_lab/script_steps.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view kAlaHan = "VFX_ALAHAN_AURA_01";
constexpr std::string_view kKimCang = "VFX_KIMCANG_GUARD_01";

Handle<ZARN_VfxHost> PlaceDefender(Lab& lab) {
    return lab.stage.Char(
        {.visual = LabCast::kSabreHero, .at = {-0.4f, 0.1f}, .facing = {1.2f, 0}, .scale = 1.1f});
}

Handle<ZARN_VfxHost> PlaceAttacker(Lab& lab, Vec2 at) {
    return lab.stage.Char({.visual = LabCast::kSwordsman, .at = at, .facing = {-0.4f, 0.1f}});
}

}  // namespace

Steps SeqAlaHan(Lab& lab, LabTake take) {
    const auto hero = PlaceDefender(lab);
    const auto ally =
        lab.stage.Char({.visual = "VYP:a12:h12:w7", .at = {-1.9f, 0.45f}, .facing = {1.2f, 0}});
    const auto first = PlaceAttacker(lab, {0.8f, -0.05f});
    const auto second = PlaceAttacker(lab, {0.55f, 0.65f});
    if (take.source) {
        for (const auto& warded : {hero, ally}) {
            lab.stage.Src({.visual = "TEMP_FX_SRC_25",
                           .action = "aura",
                           .at = warded->Feet(),
                           .loop = true,
                           .bias = -60});
        }
    } else {
        ZARN_Vfx::Aura(kAlaHan, hero);
        ZARN_Vfx::Aura(kAlaHan, ally, /*team=*/true);
    }
    // The auras are up before the film starts. The blows come 0.6, 1.4 and 2.2 seconds later, and
    // the script ends at 3.0, inside the 3.6 asked for here.
    Film(lab, take, 3.6f);
    co_await Seconds(0.6f);
    for (const auto& attacker : {first, second, first}) {
        Attack(lab,
               {.attacker = attacker, .defender = hero, .source = take.source, .profile = kAlaHan});
        co_await Seconds(0.8f);
    }
}

Steps SeqKimCang(Lab& lab, LabTake take) {
    const auto hero = PlaceDefender(lab);
    const auto first = PlaceAttacker(lab, {0.8f, -0.05f});
    const auto second = PlaceAttacker(lab, {0.6f, 0.65f});
    Film(lab, take, 4.2f);
    co_await Seconds(0.35f);
    // This blow comes before the guard and names no profile, so the film also holds a plain hit to
    // compare with the guarded ones.
    Attack(lab, {.attacker = first, .defender = hero, .source = take.source});
    co_await Seconds(0.55f);
    if (take.source) {
        lab.stage.Src(
            {.visual = "TEMP_FX_SRC_1201", .action = "state", .at = hero->Body(), .loop = true});
    } else {
        ZARN_Vfx::PlaySkill(kKimCang, {.caster = hero, .target = hero, .at = hero->Feet()});
        ZARN_Vfx::Aura(kKimCang, hero);
    }
    co_await Seconds(0.55f);
    // The guard went up at 0.9 seconds. These blows follow at 1.45, 2.2 and 2.95, and the last
    // wait ends at 3.7 of the 4.2 filmed.
    for (const auto& attacker : {second, first, second}) {
        Attack(
            lab,
            {.attacker = attacker, .defender = hero, .source = take.source, .profile = kKimCang});
        co_await Seconds(0.75f);
    }
}

}  // namespace Orvessa::Keepwright
