#include "skills/thien_nhan/thien_nhan.hpp"

#include "skills/thien_nhan/cells.hpp"
#include "skills/thien_nhan/effects.hpp"

namespace Orvessa::Keepwright::Skills {

SectEffects ThienNhanEffects() {
    return {
        {"SKILL_TN_143", &TNK_ATLAS, &SkillCounts::TnkCasts, TnTanDuong()},
        {"SKILL_TN_146", &TNK_ATLAS, &SkillCounts::TnkCasts, TnLietHoa},
        {"SKILL_TN_148", &TB_ATLAS, &SkillCounts::TbCasts, TnBell(), TickGroup::Bell},
        {"SKILL_TN_149", &TNK_ATLAS, &SkillCounts::TnkCasts, TnVanLong()},
        {"SKILL_TN_151", &TNK_ATLAS, &SkillCounts::TnkCasts, TnDanChi},
        {"SKILL_TN_153", &TN2_ATLAS, &SkillCounts::TnLavaCasts, TnLavaSplit},
        {"SKILL_TN_154", &TNK_ATLAS, &SkillCounts::TnkCasts, TnLeMa()},
        {"SKILL_TN_156", &TN_ATLAS, &SkillCounts::TnCasts, TnMeteor(), TickGroup::Meteor},
    };
}

}  // namespace Orvessa::Keepwright::Skills
