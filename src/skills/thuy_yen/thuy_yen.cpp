#include "skills/thuy_yen/thuy_yen.hpp"

#include "skills/thuy_yen/cells.hpp"
#include "skills/thuy_yen/effects.hpp"

namespace Orvessa::Keepwright::Skills {

SectEffects ThuyYenEffects() {
    return {
        {"SKILL_TY_111", &TYK_ATLAS, &SkillCounts::Ty2Casts, TyPhongQuyen},
        {"SKILL_TY_114", &TYK_ATLAS, &SkillCounts::Ty2Casts, TyBichHai()},
        {"SKILL_TY_117", &TY_ATLAS, &SkillCounts::TyFairyCasts, TyBangTam()},
        {"SKILL_TY_120", &TYD_ATLAS, &SkillCounts::Ty2Casts, TyPhongHoa},
        {"SKILL_TY_122", &TYD_ATLAS, &SkillCounts::Ty2Casts, TyNguTuyet},
        {"SKILL_TY_123", &TYD_ATLAS, &SkillCounts::Ty2Casts, TyMucDa()},
        {"SKILL_TY_125", &TYD_ATLAS, &SkillCounts::Ty2Casts, TyBangTung},
        {"SKILL_TY_839", &TYK_ATLAS, &SkillCounts::Ty2Casts, TyThapDien},
    };
}

}  // namespace Orvessa::Keepwright::Skills
