#include "skills/nga_mi/nga_mi.hpp"

#include "skills/nga_mi/cells.hpp"
#include "skills/nga_mi/effects.hpp"
#include "skills/nga_mi/water_palm.hpp"

namespace Orvessa::Keepwright::Skills {

SectEffects NgaMiEffects() {
    return {
        {"SKILL_NM_96", &NM96_ATLAS, &SkillCounts::Casts, WaterPalm(), TickGroup::Palm},
        {"SKILL_NM_99", &NMK_ATLAS, &SkillCounts::TvnmCasts, NmTuTuong()},
        {"SKILL_NM_110", &NMK_ATLAS, &SkillCounts::TvnmCasts, NmPhoChieu},
        {"SKILL_NM_835", &NMK_ATLAS, &SkillCounts::TvnmCasts, NmChienKhi},
        {"SKILL_NM_837", &NMK_ATLAS, &SkillCounts::TvnmCasts, NmKiemAnh},
        {"SKILL_NM_867", &NMK_ATLAS, &SkillCounts::TvnmCasts, NmNgocTuyen},
    };
}

}  // namespace Orvessa::Keepwright::Skills
