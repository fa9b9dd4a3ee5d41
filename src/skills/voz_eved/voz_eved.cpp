#include "skills/sects.hpp"
#include "skills/voz_eved/cells.hpp"
#include "skills/voz_eved/dragon/cells.hpp"
#include "skills/voz_eved/dragon/dragons.hpp"
#include "skills/voz_eved/effects.hpp"

namespace Orvessa::Keepwright::Skills {

SectSkills VozEvedSkills() {
    return {
        {"SKILL_CB_131",
         {&CB_HANGLONG_ATLAS, nullptr, HangLong, TickGroup::Dragon},
         {.route = Route::Special}},
        {"SKILL_CB_134",
         {&CB_HANGLONG_ATLAS, nullptr, TiemLong, TickGroup::Dragon},
         {.route = Route::Special}},
        {"SKILL_CB_137", {&CBC2_ATLAS, &SkillCounts::R6Casts, CbcDuyenMon}},
        {"SKILL_CB_140", {&CBC_ATLAS, &SkillCounts::CbcCasts, CbcDaCau}},
        {"SKILL_CB_141", {&CBC_ATLAS, &SkillCounts::CbcCasts, CbcVoCau}, {.push = Push::Long}},
        {"SKILL_CB_491", {&CBC2_ATLAS, &SkillCounts::R6Casts, CbcAcCau}, {.size = ByRadius(1.6f)}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
