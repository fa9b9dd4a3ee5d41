#include "skills/minh_giao/minh_giao.hpp"

#include "skills/sects.hpp"

namespace Orvessa::Keepwright::Skills {

SectSkills MinhGiaoSkills() {
    return {
        {"SKILL_MG_194", {&MGL_ATLAS, &SkillCounts::MgCasts, MgKhaiThien()}, {.seconds = 1.2f}},
        {"SKILL_MG_198",
         {&MGL_ATLAS, &SkillCounts::MgCasts, MgPhachDia()},
         {.seconds = 1.6f, .size = {5.2f}}},
        {"SKILL_MG_199", {&MGL_ATLAS, &SkillCounts::MgCasts, MgKhonHo()}, {.seconds = 1.4f}},
        {"SKILL_MG_202",
         {&MGL_ATLAS, &SkillCounts::MgDragonCasts, MgDocMang()},
         {.seconds = 3, .push = Push::Long}},
        {"SKILL_MG_205",
         {&MGL_ATLAS, &SkillCounts::MgCasts, MgPhanTam()},
         {.seconds = 1.6f, .size = ByRadius(1.4f)}},
        {"SKILL_MG_208",
         {&MGL_ATLAS, &SkillCounts::MgCasts, MgVanVat},
         {.seconds = 2, .size = ByRadius(2.2f)}},
        {"SKILL_MG_211",
         {&MGL_ATLAS, &SkillCounts::MgCasts, MgLieuNguyen()},
         {.seconds = 3.4f, .push = Push::Long, .size = ByRadius(2.6f)}},
        {"SKILL_MG_861", {&MGL_ATLAS, &SkillCounts::MgCasts, MgLenhPhap()}, {.seconds = 1}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
