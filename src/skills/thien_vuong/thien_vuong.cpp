#include "skills/thien_vuong/thien_vuong.hpp"

#include "launch/option.hpp"
#include "skills/thien_vuong/cells.hpp"
#include "skills/thien_vuong/effects.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// The hammers, the bell and the dragon are solid things, and not pictures.
constexpr NumberOption IsSolid{"-zarntvc3d", 1};

}  // namespace

SectEffects ThienVuongEffects() {
    SectEffects effects;
    if (IsSolid() > 0.5f) {
        effects = {
            {"SKILL_TV_50", &TVC_ATLAS, &SkillCounts::Tvc3dCasts, TvcHanhVan()},
            {"SKILL_TV_53", &TVC_ATLAS, &SkillCounts::Tvc3dCasts, TvcTruyPhong()},
            {"SKILL_TV_55", &TVC_ATLAS, &SkillCounts::Tvc3dCasts, TvcKimChung()},
            {"SKILL_TV_56", &TVC_ATLAS, &SkillCounts::Tvc3dCasts, TvcThuaLong()},
        };
    } else {
        effects = {
            {"SKILL_TV_50", &TVC_ATLAS, &SkillCounts::TvnmCasts, TvHanhVan},
            {"SKILL_TV_53", &TVC_ATLAS, &SkillCounts::TvnmCasts, TvTruyPhong},
            {"SKILL_TV_55", &TVC_ATLAS, &SkillCounts::TvnmCasts, TvKimChung()},
            {"SKILL_TV_56", &TVC_ATLAS, &SkillCounts::TvnmCasts, TvThuaLong()},
        };
    }
    effects.push_back({"SKILL_TV_38", &TV38_ATLAS, &SkillCounts::TvHoiPhongCasts, TvHoiPhong});
    return effects;
}

}  // namespace Orvessa::Keepwright::Skills
