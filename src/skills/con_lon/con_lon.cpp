#include "skills/con_lon/con_lon.hpp"

#include "launch/option.hpp"
#include "skills/sects.hpp"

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

SectSkills ConLonSkills() {
    return {
        {"SKILL_CL_175", {&CL_ATLAS, &SkillCounts::ClwCasts, ClwHoPhong()}, {.seconds = 1}},
        {"SKILL_CL_177", {&CL_ATLAS, &SkillCounts::ClwCasts, ClwThanhPhong()}, {.seconds = 0.8f}},
        {"SKILL_CL_178", {&CL_ATLAS, &SkillCounts::ClwCasts, ClwCuongPhong()}, {.seconds = 1.6f}},
        {"SKILL_CL_181",
         {&CL_ATLAS, &SkillCounts::ClStormCasts, NgaoTuyet()},
         {.push = Push::Long, .size = {6.4f}}},
        {"SKILL_CL_188",
         {&CLK_ATLAS, &SkillCounts::ClkCasts, ClkCuongLoi},
         {.size = ByRadius(1.5f)}},
        {"SKILL_CL_190",
         {&CLK_ATLAS, &SkillCounts::Cl2Casts, ClkThienTe()},
         {.seconds = 1.4f, .size = ByRadius(1.6f)}},
        {"SKILL_CL_191", {&CLK_ATLAS, &SkillCounts::Cl2Casts, ClkDaoCot}, {.seconds = 0.9f}},
        {"SKILL_CL_192",
         {&CLK_ATLAS, &SkillCounts::ClkCasts, ClkCuuThien},
         {.seconds = 3, .push = Push::Long, .size = ByRadius(2.2f)}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
