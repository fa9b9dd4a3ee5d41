#include "skills/sects.hpp"
#include "skills/thieu_lam/cells.hpp"
#include "skills/thieu_lam/effects.hpp"
#include "skills/thieu_lam/golden_kit.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// Something golden that appears with a skill; nothing where those are switched off.
std::optional<SkillEffect> Golden(EffectStep step) {
    if (!TlWowOn()) {
        return std::nullopt;
    }
    const auto fromHero = [step = std::move(step)](Seq& fx) mutable {
        if (fx.First()) {
            fx.aim.BeginAtHero();
        }
        return step(fx);
    };
    return SkillEffect{/*atlas=*/nullptr, &SkillCounts::TlWowCasts, fromHero};
}

}  // namespace

SectSkills ThieuLamSkills() {
    const SkillEffect starPictures{&TLC2_ATLAS, &SkillCounts::Tlc2Casts, TlcThatTinh};
    // The great arhat brings a camera motion of its own.
    const Push arhatPush = TlWowOn() ? Push::None : Push::Long;
    return {
        {"SKILL_SL_DAO_21",
         {&TL21_ATLAS, &SkillCounts::TlPhucMaCasts, TlPhucMa},
         {.push = Push::Short},
         Golden(TlwSaberChop())},
        {"SKILL_SL_DAO_27",
         {&TLD2_ATLAS, &SkillCounts::R6Casts, TlThienTruc()},
         {.push = Push::Short, .size = {5.2f}},
         Golden(TlwSaberThrust())},
        {"SKILL_SL_DAO_820",
         {&TLD2_ATLAS, &SkillCounts::R6Casts, TlHangLong},
         {.push = arhatPush, .size = {6}},
         Golden(TlwArhatSlam3())},
        {"SKILL_SL_CON_25",
         {&TLC2_ATLAS, &SkillCounts::Tlc2Casts, TlcAlahanCast},
         {.push = Push::Short}},
        {"SKILL_SL_CON_29", {&TLC_ATLAS, &SkillCounts::TlcCasts, TlcPhoDo}},
        {"SKILL_SL_CON_31",
         {&TLC_ATLAS, &SkillCounts::TlcCasts, TlcSuTuHong},
         {.seconds = 2.4f, .push = Push::Short, .size = ByRadius(2.2f)},
         Golden(TlwLion())},
        {"SKILL_SL_CON_33", {&TLC2_ATLAS, &SkillCounts::Tlc2Casts, TlcPhuMa}},
        {"SKILL_SL_CON_36", Golden(TlwThatTinh()).value_or(starPictures), {.push = Push::Long}},
        {"SKILL_SL_CON_821",
         {&TLC2_ATLAS, &SkillCounts::Tlc2Casts, TlcTuyBatTien},
         {.seconds = 3, .size = ByRadius(1.4f)}},
        {"SKILL_SL_CON_822",
         {&TLC2_ATLAS, &SkillCounts::Tlc2Casts, TlcMaKha},
         {.push = Push::Short},
         Golden(TlwPalm())},
    };
}

}  // namespace Orvessa::Keepwright::Skills
