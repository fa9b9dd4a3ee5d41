#include "skills/ngu_doc/ngu_doc.hpp"

#include "skills/ngu_doc/cells.hpp"
#include "skills/ngu_doc/effects.hpp"

namespace Orvessa::Keepwright::Skills {

SectEffects NguDocEffects() {
    return {
        {"SKILL_ND_76", &NDD_ATLAS, &SkillCounts::DmNd1Casts, NdHuyetDao},
        {"SKILL_ND_80", &NDD_ATLAS, &SkillCounts::DmNd1Casts, NdBachDoc},
        {"SKILL_ND_83", &NDD_ATLAS, &SkillCounts::DmNd1Casts, NdHuyenAm},
        {"SKILL_ND_86", &NDC_ATLAS, &SkillCounts::DmNd2Casts, NdDocSa},
        {"SKILL_ND_90", &NDC_ATLAS, &SkillCounts::DmNd2Casts, NdThienCanh},
        {"SKILL_ND_93", &NDC_ATLAS, &SkillCounts::DmNd2Casts, NdAmPhong},
        {"SKILL_ND_831", &ND_ATLAS, &SkillCounts::NdToadCasts, NdChuCap()},
        {"SKILL_ND_833", &NDC_ATLAS, &SkillCounts::DmNd2Casts, NdHoaCot},
    };
}

}  // namespace Orvessa::Keepwright::Skills
