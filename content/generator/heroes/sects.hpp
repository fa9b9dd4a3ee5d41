// How the heroes of each sect and route look and fight.
#pragma once

#include <span>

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

/// The pieces of armour over a sect's clothes. Each has those before it too.
enum class Plating { None, Shoulders, Skirt, Breast, Cape, Crown };

/// What gear of one tier adds to a sect's own clothes.
struct Tier {
    std::string name = "LOW";
    int armour = 0;  ///< the level from which its body shows
    int weapon = 0;  ///< the same for its weapon; 0 for a tier that has none of its own
    Finish metal;
    Plating plating = Plating::None;
};

/// From the plain clothes on, by level.
std::span<const Tier> Tiers();

/// The hero in the gear of one tier, with all its clips.
Figure SectFigure(const Sect& sect, const Tier& tier = {});

}  // namespace Orvessa::Keepwright::Content::Models::Figures
