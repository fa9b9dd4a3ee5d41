// What each sect's seal and skills show.
#pragma once

#include <string>
#include <vector>

#include "content/generator/kit/paint/brush.hpp"
#include "content/generator/kit/paint/shape.hpp"

namespace Orvessa::Keepwright::Content::Paint {

/// Whom a skill reaches. The icon's ground tells it, behind the motif.
enum class Reach { One, Path, Fan, Area, Self, Passive, Aura };

struct SkillLook {
    std::string id;  ///< after the sect's prefix
    Shape motif;
    Reach reach = Reach::One;
};

struct SectLook {
    std::string prefix;  ///< of its skills' ids
    Colour colour;
    Shape seal;
    std::vector<SkillLook> skills;
};

/// From SECT_01 onward.
std::vector<SectLook> SectLooks();

}  // namespace Orvessa::Keepwright::Content::Paint
