#include "skills/doan_thi/doan_thi.hpp"

#include "skills/doan_thi/cells.hpp"
#include "skills/doan_thi/effects.hpp"

namespace Orvessa::Keepwright::Skills {

SectEffects DoanThiEffects() {
    return {
        {"SKILL_DT_213", &DT_ATLAS, &SkillCounts::DtvdCasts, DtThanChi},
        {"SKILL_DT_216", &DT_ATLAS, &SkillCounts::NdCasts, DtNhatDuong(), TickGroup::Stance},
        {"SKILL_DT_223", &DT_ATLAS, &SkillCounts::DtvdCasts, DtCanDuong},
        {"SKILL_DT_226", &DTK_ATLAS, &SkillCounts::DtvdCasts, DtPhongVan()},
        {"SKILL_DT_229", &DTK_ATLAS, &SkillCounts::DtvdCasts, DtKimNgoc()},
        {"SKILL_DT_230", &DTK_ATLAS, &SkillCounts::DtvdCasts, DtThienNam},
        {"SKILL_DT_232", &DTK_ATLAS, &SkillCounts::DtvdCasts, DtLucMach()},
    };
}

}  // namespace Orvessa::Keepwright::Skills
