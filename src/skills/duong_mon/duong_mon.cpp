#include "skills/duong_mon/duong_mon.hpp"

#include "skills/duong_mon/cells.hpp"
#include "skills/duong_mon/effects.hpp"

namespace Orvessa::Keepwright::Skills {

SectEffects DuongMonEffects() {
    return {
        {"SKILL_DM_59", &DMT_ATLAS, &SkillCounts::DmNd2Casts, DmTruyTam},
        {"SKILL_DM_62", &DMT_ATLAS, &SkillCounts::DmNd2Casts, DmThienLa()},
        {"SKILL_DM_66", &DMT_ATLAS, &SkillCounts::DmNd2Casts, DmBaoVu},
        {"SKILL_DM_69", &DMB_ATLAS, &SkillCounts::DmNd1Casts, DmDocThich},
        {"SKILL_DM_73", &DMB_ATLAS, &SkillCounts::DmNd1Casts, DmTrienThan},
        {"SKILL_DM_74", &DM_ATLAS, &SkillCounts::DmTrapCasts, DmLoanHoan},
        {"SKILL_DM_830", &DMT_ATLAS, &SkillCounts::DmNd2Casts, DmTangHon},
    };
}

}  // namespace Orvessa::Keepwright::Skills
