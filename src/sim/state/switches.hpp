// The rules that can differ from one battle to the next.
#pragma once

#include <algorithm>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "data/elements.hpp"

namespace Orvessa::Keepwright::Sim {

// ---- Three optional sets of numbers that tune particular heroes. All are absent by default.

/// The factor on the damage that a member of a set takes.
inline float IncomingFactor(float defPct, float hpMul) {
    return (1.0f - defPct) / std::max(0.01f, hpMul);
}

/// For the metal hero of the first sect and the defender's metal hero: they reflect damage.
struct ZarnKimParams {
    std::string name;
    float hpMul = 1.0f;
    float defPct = 0.0f;  ///< a fraction, like every `Pct` of these sets
    float dmgMul = 1.0f;
    float reflectPct = 0.0f;
    float rangedMul = 0.5f;      ///< on the reflection of a ranged hit
    float capPerSecPct = 0.06f;  ///< of the reflector's maximum health
    float floorPct = 0.25f;      ///< of the victim's, below which reflection never takes it
    std::string visualFilter;    ///< when set, a member's look must contain it

    float InFactor() const { return IncomingFactor(defPct, hpMul); }
    static std::optional<ZarnKimParams> Preset(std::string_view id);
    /// By -zarnkimexp, or else ZARN_KIM_EXP.
    static std::optional<ZarnKimParams> FromEnv(std::span<const std::string> commandLine);
};

/// For the hero of the Thiên Vương sect.
struct ZarnTvParams {
    std::string name = "TV_BALANCE_EXPERIMENTAL";
    float hpMul = 1.08f;
    float defPct = 0.02f;
    float dmgMul = 1.04f;
    float atkSpdMul = 1.04f;
    float bonloiSecondary = 0.4f;  ///< share of its charge that all but the main target take

    float InFactor() const { return IncomingFactor(defPct, hpMul); }
    /// With `bonloiSecondary` from ZARN_TV_BONLOI_SEC when that holds a number.
    static ZarnTvParams Make();
    /// When -zarntvbalance, or else ZARN_TV_BALANCE, is "experimental".
    static std::optional<ZarnTvParams> FromEnv(std::span<const std::string> commandLine);
};

/// For the heroes of one sect, forced onto its second route.
struct ZarnRouteParams {
    std::string route;
    std::string name;
    float dmgMul = 1.0f;
    float hpMul = 1.0f;
    float defPct = 0.0f;
    float reflectPct = 0.0f;

    float lowHpPct = 0.0f;  ///< the proc fires at this share of health
    float procCd = 45.0f;
    float procShieldPct = 0.0f;
    float procSec = 0.0f;
    float procReflectPct = 0.0f;
    float procInvulSec = 0.0f;

    float resistPct = 0.0f;
    int resistExceptElem = 0;
    float crowdPct = 0.0f;  ///< further resistance for each building nearby
    float crowdRange = 3.0f;
    int crowdMax = 0;

    float InFactor() const { return IncomingFactor(defPct, hpMul); }
    static std::optional<ZarnRouteParams> Preset(std::string_view id);
    /// By -zarnrouteforce, or else ZARN_ROUTE_FORCE.
    static std::optional<ZarnRouteParams> FromEnv(std::span<const std::string> commandLine);
};

// ---- All of a battle's rules

struct Switches {
    /// A cast roots the hero for its skill's release time, not for a fixed one. Old replays lack
    /// it.
    bool ZARN_MOVE_LOCK = true;
    /// A hero building opens no wall when it falls; a revived hero keeps the health that this gave
    /// her; and nobody heals where there is nothing to gain. Older replays lack it.
    bool mendedFallsAndHeals = true;
    /// A stun or death interrupts a cast that has not landed.
    bool ZARN_CASTINT = false;
    bool zarnDevCommands = false;
    bool zarnTraits = true;
    bool zarnTraitsV2 = true;  ///< volley, horde, pierce and thrust
    bool zarnAoeClusterTargeting = true;

    std::optional<ZarnKimParams> zarnKim;
    std::optional<ZarnTvParams> zarnTv;
    std::optional<ZarnRouteParams> zarnRoute;
    Data::ElementTuning elements;

    /// Off, every route is searched afresh: far slower, with the same result.
    bool keepSearchTrees = true;

    /// The defaults, with what the environment and the process's own arguments choose.
    static Switches FromEnv(std::span<const std::string> commandLine);
};

/// What a battle copies at its start unless it was given its own. Main thread only.
Switches& ProcessSwitches();

}  // namespace Orvessa::Keepwright::Sim
