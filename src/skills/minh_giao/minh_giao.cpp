#include "skills/minh_giao/minh_giao.hpp"

#include "skills/minh_giao/cells.hpp"
#include "skills/minh_giao/effects.hpp"

namespace Orvessa::Keepwright::Skills {

SectEffects MinhGiaoEffects() {
    return {
        {"SKILL_MG_194", &MGL_ATLAS, &SkillCounts::MgCasts, MgKhaiThien()},
        {"SKILL_MG_198", &MGL_ATLAS, &SkillCounts::MgCasts, MgPhachDia()},
        {"SKILL_MG_199", &MGL_ATLAS, &SkillCounts::MgCasts, MgKhonHo()},
        {"SKILL_MG_202", &MGL_ATLAS, &SkillCounts::MgDragonCasts, MgDocMang()},
        {"SKILL_MG_205", &MGL_ATLAS, &SkillCounts::MgCasts, MgPhanTam()},
        {"SKILL_MG_208", &MGL_ATLAS, &SkillCounts::MgCasts, MgVanVat},
        {"SKILL_MG_211", &MGL_ATLAS, &SkillCounts::MgCasts, MgLieuNguyen()},
        {"SKILL_MG_861", &MGL_ATLAS, &SkillCounts::MgCasts, MgLenhPhap()},
    };
}

}  // namespace Orvessa::Keepwright::Skills
