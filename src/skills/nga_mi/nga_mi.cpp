#include "skills/nga_mi/cells.hpp"
#include "skills/nga_mi/effects.hpp"
#include "skills/nga_mi/water_palm.hpp"
#include "skills/sects.hpp"

namespace Orvessa::Keepwright::Skills {

SectSkills NgaMiSkills() {
    return {
        {"SKILL_NM_96",
         {&NM96_ATLAS, &SkillCounts::Casts, WaterPalm(), TickGroup::Palm},
         {.route = Route::Palm}},
        {"SKILL_NM_99", {&NMK_ATLAS, &SkillCounts::TvnmCasts, NmTuTuong()}, {.size = ByRadius(0)}},
        {"SKILL_NM_110",
         {&NMK_ATLAS, &SkillCounts::TvnmCasts, NmPhoChieu},
         {.seconds = 4.6f, .push = Push::Long, .size = {3}}},
        {"SKILL_NM_835", {&NMK_ATLAS, &SkillCounts::TvnmCasts, NmChienKhi}},
        {"SKILL_NM_837", {&NMK_ATLAS, &SkillCounts::TvnmCasts, NmKiemAnh}, {.push = Push::Long}},
        {"SKILL_NM_867", {&NMK_ATLAS, &SkillCounts::TvnmCasts, NmNgocTuyen}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
