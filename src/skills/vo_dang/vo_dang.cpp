#include "skills/vo_dang/vo_dang.hpp"

#include "skills/vo_dang/cells.hpp"
#include "skills/vo_dang/effects.hpp"

namespace Orvessa::Keepwright::Skills {

SectEffects VoDangEffects() {
    return {
        {"SKILL_VD_159", &VD_ATLAS, &SkillCounts::DtvdCasts, VdBacCap()},
        {"SKILL_VD_161", &VD_ATLAS, &SkillCounts::DtvdCasts, VdToaVong},
        {"SKILL_VD_162", &VD_ATLAS, &SkillCounts::DtvdCasts, VdVoNga},
        {"SKILL_VD_165", &VD_ATLAS, &SkillCounts::VdSwordCasts, VdVoCuc()},
        {"SKILL_VD_167", &VD_ATLAS, &SkillCounts::DtvdCasts, VdKiemPhi()},
        {"SKILL_VD_169", &VD_ATLAS, &SkillCounts::DtvdCasts, VdTamHoan()},
        {"SKILL_VD_171", &VD_ATLAS, &SkillCounts::DtvdCasts, VdNhanKiem()},
        {"SKILL_VD_852", &VD_ATLAS, &SkillCounts::DtvdCasts, VdVanKiem()},
    };
}

}  // namespace Orvessa::Keepwright::Skills
