#include "launch/option.hpp"
#include "skills/sects.hpp"
#include "skills/thien_vuong/cells.hpp"
#include "skills/thien_vuong/effects.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// The hammers, the bell and the dragon are solid things, and not pictures.
constexpr NumberOption IsSolid{"-zarntvc3d", 1};

SkillEffect Hammer(EffectStep solid, EffectStep pictures) {
    return IsSolid() > 0.5f ? SkillEffect{&TVC_ATLAS, &SkillCounts::Tvc3dCasts, std::move(solid)}
                            : SkillEffect{&TVC_ATLAS, &SkillCounts::TvnmCasts, std::move(pictures)};
}

}  // namespace

SectSkills ThienVuongSkills() {
    return {
        {"SKILL_TV_50", Hammer(TvcHanhVan(), TvHanhVan), {.seconds = 2.2f}},
        {"SKILL_TV_53", Hammer(TvcTruyPhong(), TvTruyPhong), {.seconds = 4.4f}},
        {"SKILL_TV_55", Hammer(TvcKimChung(), TvKimChung()), {.size = {7}}},
        {"SKILL_TV_56",
         Hammer(TvcThuaLong(), TvThuaLong()),
         {.seconds = 2.5f, .push = Push::Long, .size = {3.6f}}},
        {"SKILL_TV_38",
         {&TV38_ATLAS, &SkillCounts::TvHoiPhongCasts, TvHoiPhong},
         {.push = Push::Long}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
