// The skills that the spear sect's renderer draws.
#pragma once

#include "skills/spear/casts/inst.hpp"

namespace Orvessa::Keepwright::SpearSect {

struct SkillRow {
    std::string_view name;
    std::string_view code;  ///< for "-zarntvvfxonly"
    std::string_view skillId;
    std::string_view clip;   ///< a part of its clip's name
    std::string_view event;  ///< a part of the names of that clip's events
    float life = 0;          ///< seconds
    bool strikes = true;
    std::unique_ptr<Inst> (*make)(const Cast&) = nullptr;
};

inline constexpr SkillRow kSkills[] = {
    {"HP", "hp", "SKILL_TV_38", "SK_TV_38", "HOIPHONG", 2.2f, true, MakeHoiPhong},
    {"DH", "dh", "SKILL_TV_41", "SK_TV_41", "DOANHON", 1.9f, true, MakeDoanHon},
    {"BL", "bl", "SKILL_TV_823", "SK_TV_823", "BONLOI", 1.9f, true, MakeBonLoi},
    {"CY", "cy", "SKILL_TV_46", "SK_TV_46", "CHIENY", 9, false, MakeChienY},
};

}  // namespace Orvessa::Keepwright::SpearSect
