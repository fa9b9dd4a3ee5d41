#include "skills/thieu_lam/thieu_lam.hpp"

#include "skills/thieu_lam/cells.hpp"
#include "skills/thieu_lam/effects.hpp"
#include "skills/thieu_lam/golden_kit.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

SkillEffect Golden(std::string_view skillId, EffectStep step) {
    const auto fromHero = [step = std::move(step)](Seq& fx) mutable {
        if (fx.First()) {
            fx.aim.BeginAtHero();
        }
        return step(fx);
    };
    return {skillId, /*atlas=*/nullptr, &SkillCounts::TlWowCasts, fromHero};
}

}  // namespace

SectEffects ThieuLamEffects() {
    SectEffects effects;
    if (TlWowOn()) {
        effects = {
            Golden("SKILL_SL_DAO_27", TlwSaberThrust()), Golden("SKILL_SL_DAO_21", TlwSaberChop()),
            Golden("SKILL_SL_DAO_820", TlwArhatSlam3()), Golden("SKILL_SL_CON_31", TlwLion()),
            Golden("SKILL_SL_CON_822", TlwPalm()),       Golden("SKILL_SL_CON_36", TlwThatTinh()),
        };
    } else {
        effects = {{"SKILL_SL_CON_36", &TLC2_ATLAS, &SkillCounts::Tlc2Casts, TlcThatTinh}};
    }
    const SectEffects pictures{
        {"SKILL_SL_DAO_27", &TLD2_ATLAS, &SkillCounts::R6Casts, TlThienTruc()},
        {"SKILL_SL_DAO_21", &TL21_ATLAS, &SkillCounts::TlPhucMaCasts, TlPhucMa},
        {"SKILL_SL_DAO_820", &TLD2_ATLAS, &SkillCounts::R6Casts, TlHangLong},
        {"SKILL_SL_CON_31", &TLC_ATLAS, &SkillCounts::TlcCasts, TlcSuTuHong},
        {"SKILL_SL_CON_822", &TLC2_ATLAS, &SkillCounts::Tlc2Casts, TlcMaKha},
        {"SKILL_SL_CON_33", &TLC2_ATLAS, &SkillCounts::Tlc2Casts, TlcPhuMa},
        {"SKILL_SL_CON_29", &TLC_ATLAS, &SkillCounts::TlcCasts, TlcPhoDo},
        {"SKILL_SL_CON_25", &TLC2_ATLAS, &SkillCounts::Tlc2Casts, TlcAlahanCast},
        {"SKILL_SL_CON_821", &TLC2_ATLAS, &SkillCounts::Tlc2Casts, TlcTuyBatTien},
    };
    effects.insert(effects.end(), pictures.begin(), pictures.end());
    return effects;
}

}  // namespace Orvessa::Keepwright::Skills
