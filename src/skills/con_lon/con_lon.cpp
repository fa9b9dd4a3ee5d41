#include "skills/con_lon/con_lon.hpp"

#include "launch/option.hpp"
#include "skills/con_lon/cells.hpp"
#include "skills/con_lon/effects.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// Above one half, the ultimate of the wind raises twisters; otherwise it calls lightning.
constexpr NumberOption WindForm{"-zarnclwind", 1};

struct NgaoTuyet {
    bool operator()(Seq& fx) {
        if (fx.First()) {
            form = WindForm() > 0.5f ? EffectStep(ClwNgaoTuyet()) : EffectStep(ClNgaoTuyet);
        }
        return form(fx);
    }

    EffectStep form;
};

}  // namespace

SectEffects ConLonEffects() {
    return {
        {"SKILL_CL_175", &CL_ATLAS, &SkillCounts::ClwCasts, ClwHoPhong()},
        {"SKILL_CL_177", &CL_ATLAS, &SkillCounts::ClwCasts, ClwThanhPhong()},
        {"SKILL_CL_178", &CL_ATLAS, &SkillCounts::ClwCasts, ClwCuongPhong()},
        {"SKILL_CL_181", &CL_ATLAS, &SkillCounts::ClStormCasts, NgaoTuyet()},
        {"SKILL_CL_188", &CLK_ATLAS, &SkillCounts::ClkCasts, ClkCuongLoi},
        {"SKILL_CL_190", &CLK_ATLAS, &SkillCounts::Cl2Casts, ClkThienTe()},
        {"SKILL_CL_191", &CLK_ATLAS, &SkillCounts::Cl2Casts, ClkDaoCot},
        {"SKILL_CL_192", &CLK_ATLAS, &SkillCounts::ClkCasts, ClkCuuThien},
    };
}

}  // namespace Orvessa::Keepwright::Skills
