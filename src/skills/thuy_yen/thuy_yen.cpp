#include "skills/sects.hpp"
#include "skills/thuy_yen/cells.hpp"
#include "skills/thuy_yen/effects.hpp"

namespace Orvessa::Keepwright::Skills {

SectSkills ThuyYenSkills() {
    return {
        {"SKILL_TY_111",
         {&TYK_ATLAS, &SkillCounts::Ty2Casts, TyPhongQuyen},
         {.seconds = 1.6f, .size = {6}}},
        {"SKILL_TY_114",
         {&TYK_ATLAS, &SkillCounts::Ty2Casts, TyBichHai()},
         {.seconds = 2.4f, .push = Push::Long, .size = {5}}},
        {"SKILL_TY_117",
         {&TY_ATLAS, &SkillCounts::TyFairyCasts, TyBangTam()},
         {.seconds = 3, .push = Push::Long, .size = {6.4f}}},
        {"SKILL_TY_120",
         {&TYD_ATLAS, &SkillCounts::Ty2Casts, TyPhongHoa},
         {.seconds = 1.8f, .size = {3.4f}}},
        {"SKILL_TY_122",
         {&TYD_ATLAS, &SkillCounts::Ty2Casts, TyNguTuyet},
         {.seconds = 1.5f, .size = {5}}},
        {"SKILL_TY_123", {&TYD_ATLAS, &SkillCounts::Ty2Casts, TyMucDa()}, {.size = ByRadius(1.6f)}},
        {"SKILL_TY_125",
         {&TYD_ATLAS, &SkillCounts::Ty2Casts, TyBangTung},
         {.push = Push::Long, .size = {5.2f}}},
        {"SKILL_TY_839",
         {&TYK_ATLAS, &SkillCounts::Ty2Casts, TyThapDien},
         {.seconds = 2, .size = {6}}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
