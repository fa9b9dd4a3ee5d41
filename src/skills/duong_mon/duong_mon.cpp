#include "skills/duong_mon/cells.hpp"
#include "skills/duong_mon/effects.hpp"
#include "skills/sects.hpp"

namespace Orvessa::Keepwright::Skills {

SectSkills DuongMonSkills() {
    return {
        {"SKILL_DM_59", {&DMT_ATLAS, &SkillCounts::DmNd2Casts, DmTruyTam}},
        {"SKILL_DM_62",
         {&DMT_ATLAS, &SkillCounts::DmNd2Casts, DmThienLa()},
         {.seconds = 4.6f, .size = ByRadius(1.6f)}},
        {"SKILL_DM_66", {&DMT_ATLAS, &SkillCounts::DmNd2Casts, DmBaoVu}, {.push = Push::Long}},
        {"SKILL_DM_69",
         {&DMB_ATLAS, &SkillCounts::DmNd1Casts, DmDocThich},
         {.seconds = 5.2f, .size = ByRadius(1.5f)}},
        {"SKILL_DM_73",
         {&DMB_ATLAS, &SkillCounts::DmNd1Casts, DmTrienThan},
         {.seconds = 3.4f, .size = ByRadius(1.5f)}},
        {"SKILL_DM_74",
         {&DM_ATLAS, &SkillCounts::DmTrapCasts, DmLoanHoan},
         {.seconds = 3.4f, .push = Push::Long, .size = ByRadius(2)}},
        {"SKILL_DM_830", {&DMT_ATLAS, &SkillCounts::DmNd2Casts, DmTangHon}, {.push = Push::Long}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
