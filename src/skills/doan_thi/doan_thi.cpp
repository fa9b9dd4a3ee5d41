#include "skills/doan_thi/cells.hpp"
#include "skills/doan_thi/effects.hpp"
#include "skills/sects.hpp"

namespace Orvessa::Keepwright::Skills {

SectSkills DoanThiSkills() {
    return {
        {"SKILL_DT_213", {&DT_ATLAS, &SkillCounts::DtvdCasts, DtThanChi}, {.seconds = 0.9f}},
        {"SKILL_DT_216",
         {&DT_ATLAS, &SkillCounts::NdCasts, DtNhatDuong(), TickGroup::Stance},
         {.route = Route::Special}},
        {"SKILL_DT_223",
         {&DT_ATLAS, &SkillCounts::DtvdCasts, DtCanDuong},
         {.seconds = 2.3f, .push = Push::Long, .size = ByRadius(2)}},
        {"SKILL_DT_226",
         {&DTK_ATLAS, &SkillCounts::DtvdCasts, DtPhongVan()},
         {.seconds = 1.2f, .size = {5.2f}}},
        {"SKILL_DT_229",
         {&DTK_ATLAS, &SkillCounts::DtvdCasts, DtKimNgoc()},
         {.seconds = 2, .size = ByRadius(1.8f)}},
        {"SKILL_DT_230",
         {&DTK_ATLAS, &SkillCounts::DtvdCasts, DtThienNam},
         {.seconds = 1.2f, .size = {6}}},
        {"SKILL_DT_232",
         {&DTK_ATLAS, &SkillCounts::DtvdCasts, DtLucMach()},
         {.seconds = 3.4f, .push = Push::Long}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
