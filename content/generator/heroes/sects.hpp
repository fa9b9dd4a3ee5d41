// How the heroes of each sect and route look and fight.
#pragma once

#include "content/generator/kit/rig/figure.hpp"
#include "content/generator/kit/rig/outfit.hpp"
#include "content/generator/kit/rig/weapons.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

/// A way of fighting.
struct School {
    Stance stance;
    std::array<Move, 2> attacks;
    std::vector<Move> skills;  ///< dealt out in turn to the sect's skills
};

/// What a sect's two routes share.
struct Lineage {
    int number = 0;           ///< the 2 of "SECT_02"
    std::string skillPrefix;  ///< the "NM" of "SKILL_NM_96"
    std::vector<int> skills;
    std::vector<int> blessings;  ///< the skills that are cast on oneself or a friend
};

struct Sect {
    std::string code;
    Lineage lineage;
    Outfit outfit;
    Weapon weapon;
    bool paired = false;   ///< a weapon in each hand
    bool borrows = false;  ///< wears the gauntlets of "DT", which the game copies onto it
    School school;
    float walkStride = 0.945f;  ///< what the game assumes of its own walk
};

/// Every model code. A sect's first route has a code of two letters.
std::vector<Sect> Sects();

enum class Tier { Low, High, Top };

/// The hero in the gear of one tier, with all its clips.
Figure SectFigure(const Sect& sect, Tier tier);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
