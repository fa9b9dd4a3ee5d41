// The heroes of the twelve sects, two routes each, and what is particular to each of them.
#pragma once

#include <string_view>

namespace Orvessa::Keepwright {

struct SectHero {
    std::string_view route;  ///< the sect's id and "_R1" or "_R2"
    std::string_view code;   ///< names its model; empty for the modular hero
    /// The player gets this code even when its model is missing.
    bool isUnchecked = false;

    float walkStride = 0.945f;  ///< in model units; 0: that of the modular hero
    float attackSpeed = 1;
    /// The spear of "TV" has a chain of attacks, contacts and numbers of its own.
    bool isSpearman = false;
    bool throwsDarts = false;
    bool gripsShaft = false;  ///< its left hand is kept on the weapon's shaft
    bool raisesIdleSword = false;
    bool borrowsGauntlets = false;
    /// `HeroSwitches::NmMotion2` gives it another set of attacks.
    bool hasSecondMotion = false;
    /// The advanced motion set has whole skills for it, which it plays in turn.
    bool hasSkillPhrases = false;
    /// Its preview shows the studio's model, with a longer sword.
    bool posesInStudio = false;
};

inline constexpr SectHero kSectHeroes[] = {
    {.route = "SECT_01_R1", .code = "", .walkStride = 0},
    {.route = "SECT_01_R2", .code = "TLC", .gripsShaft = true},
    {.route = "SECT_02_R1",
     .code = "NM",
     .walkStride = 0.835f,
     .borrowsGauntlets = true,
     .hasSecondMotion = true},
    {.route = "SECT_02_R2", .code = "NMK", .walkStride = 0.835f, .posesInStudio = true},
    {.route = "SECT_03_R1",
     .code = "TV",
     .isUnchecked = true,
     .walkStride = 0.834f,
     .isSpearman = true,
     .gripsShaft = true},
    {.route = "SECT_03_R2", .code = "TVC", .walkStride = 0.834f, .gripsShaft = true},
    {.route = "SECT_04_R1", .code = "DM", .isUnchecked = true, .throwsDarts = true},
    {.route = "SECT_04_R2", .code = "DMT"},
    {.route = "SECT_05_R1", .code = "ND"},
    {.route = "SECT_05_R2", .code = "NDC"},
    {.route = "SECT_06_R1", .code = "TY", .walkStride = 0.835f, .hasSkillPhrases = true},
    {.route = "SECT_06_R2", .code = "TYD", .walkStride = 0.835f},
    {.route = "SECT_07_R1",
     .code = "CB",
     .isUnchecked = true,
     .walkStride = 0,
     .borrowsGauntlets = true},
    {.route = "SECT_07_R2", .code = "CBC", .gripsShaft = true},
    {.route = "SECT_08_R1", .code = "TN", .gripsShaft = true},
    {.route = "SECT_08_R2", .code = "TND"},
    {.route = "SECT_09_R1", .code = "VD", .walkStride = 0.808f, .raisesIdleSword = true},
    {.route = "SECT_09_R2", .code = "VDK", .raisesIdleSword = true},
    {.route = "SECT_10_R1", .code = "CL"},
    {.route = "SECT_10_R2", .code = "CLK"},
    {.route = "SECT_11_R1", .code = "MG", .hasSkillPhrases = true},
    {.route = "SECT_11_R2", .code = "MGL", .walkStride = 1.587f},
    {.route = "SECT_12_R1", .code = "DT", .attackSpeed = 2.2f},
    {.route = "SECT_12_R2", .code = "DTK"},
};

/// A code from a peer may have no row, and then has no traits.
const SectHero& SectHeroOf(std::string_view code);
/// Null for a text that is no route.
const SectHero* SectHeroOfRoute(std::string_view route);

}  // namespace Orvessa::Keepwright
