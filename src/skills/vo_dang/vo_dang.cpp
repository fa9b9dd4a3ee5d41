#include "skills/vo_dang/vo_dang.hpp"

#include "skills/sects.hpp"

namespace Orvessa::Keepwright::Skills {

SectSkills VoDangSkills() {
    return {
        {"SKILL_VD_159", {&VD_ATLAS, &SkillCounts::DtvdCasts, VdBacCap()}, {.seconds = 1.1f}},
        {"SKILL_VD_161",
         {&VD_ATLAS, &SkillCounts::DtvdCasts, VdToaVong},
         {.seconds = 1.2f, .size = {8}}},
        {"SKILL_VD_162",
         {&VD_ATLAS, &SkillCounts::DtvdCasts, VdVoNga},
         {.seconds = 1.7f, .size = ByRadius(1.8f)}},
        {"SKILL_VD_165",
         {&VD_ATLAS, &SkillCounts::VdSwordCasts, VdVoCuc()},
         {.push = Push::Long, .size = ByRadius(2.6f)}},
        {"SKILL_VD_167", {&VD_ATLAS, &SkillCounts::DtvdCasts, VdKiemPhi()}, {.seconds = 1.1f}},
        {"SKILL_VD_169",
         {&VD_ATLAS, &SkillCounts::DtvdCasts, VdTamHoan()},
         {.seconds = 1.6f, .size = ByRadius(1.6f)}},
        {"SKILL_VD_171",
         {&VD_ATLAS, &SkillCounts::DtvdCasts, VdNhanKiem()},
         {.seconds = 1.1f, .size = {5.2f}}},
        {"SKILL_VD_852",
         {&VD_ATLAS, &SkillCounts::DtvdCasts, VdVanKiem()},
         {.push = Push::Long, .size = ByRadius(2.2f)}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
