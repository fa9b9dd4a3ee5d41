#include "skills/sects.hpp"
#include "skills/thien_nhan/cells.hpp"
#include "skills/thien_nhan/effects.hpp"

namespace Orvessa::Keepwright::Skills {

SectSkills ThienNhanSkills() {
    return {
        {"SKILL_TN_143", {&TNK_ATLAS, &SkillCounts::TnkCasts, TnTanDuong()}, {.seconds = 1.2f}},
        {"SKILL_TN_146",
         {&TNK_ATLAS, &SkillCounts::TnkCasts, TnLietHoa},
         {.seconds = 1.4f, .size = ByRadius(1.6f)}},
        {"SKILL_TN_148",
         {&TB_ATLAS, &SkillCounts::TbCasts, TnBell(), TickGroup::Bell},
         {.route = Route::Special}},
        {"SKILL_TN_149",
         {&TNK_ATLAS, &SkillCounts::TnkCasts, TnVanLong()},
         {.seconds = 2.4f, .push = Push::Long, .size = ByRadius(1.8f)}},
        {"SKILL_TN_151", {&TNK_ATLAS, &SkillCounts::TnkCasts, TnDanChi}, {.seconds = 1.1f}},
        {"SKILL_TN_153", {&TN2_ATLAS, &SkillCounts::TnLavaCasts, TnLavaSplit}, {.seconds = 3.4f}},
        {"SKILL_TN_154",
         {&TNK_ATLAS, &SkillCounts::TnkCasts, TnLeMa()},
         {.seconds = 1.6f, .size = ByRadius(1.8f)}},
        {"SKILL_TN_156",
         {&TN_ATLAS, &SkillCounts::TnCasts, TnMeteor(), TickGroup::Meteor},
         {.seconds = 4, .push = Push::Long}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
