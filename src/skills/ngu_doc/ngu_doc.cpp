/*
 * Lists the sect's skills by key, each with its atlas, the counter of its casts and its step, and
 * for some also a length, a push and a size. The seconds must cover the step's own end: NdHoaCot
 * stops at 6.7 and is given 6.8.
 */
#include "skills/ngu_doc/ngu_doc.hpp"

#include "skills/sects.hpp"

namespace Orvessa::Keepwright::Skills {

SectSkills NguDocSkills() {
    return {
        {"SKILL_ND_76", {&NDD_ATLAS, &SkillCounts::DmNd1Casts, NdHuyetDao}},
        {"SKILL_ND_80", {&NDD_ATLAS, &SkillCounts::DmNd1Casts, NdBachDoc}},
        {"SKILL_ND_83", {&NDD_ATLAS, &SkillCounts::DmNd1Casts, NdHuyenAm}},
        {"SKILL_ND_86", {&NDC_ATLAS, &SkillCounts::DmNd2Casts, NdDocSa}},
        {"SKILL_ND_90",
         {&NDC_ATLAS, &SkillCounts::DmNd2Casts, NdThienCanh},
         {.seconds = 4.6f, .push = Push::Long, .size = ByRadius(1.6f)}},
        {"SKILL_ND_93", {&NDC_ATLAS, &SkillCounts::DmNd2Casts, NdAmPhong}, {.size = {5.2f}}},
        {"SKILL_ND_831",
         {&ND_ATLAS, &SkillCounts::NdToadCasts, NdChuCap()},
         {.seconds = 4.9f, .push = Push::Long, .size = ByRadius(2.2f)}},
        {"SKILL_ND_833",
         {&NDC_ATLAS, &SkillCounts::DmNd2Casts, NdHoaCot},
         {.seconds = 6.8f, .push = Push::Long}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
