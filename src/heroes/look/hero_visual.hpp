// What a hero's visual string ("VYP:a6:h8:w19") says about its gear, and the tiers that a sect's
// model shows for it.
#pragma once

#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace Orvessa::Keepwright {

inline constexpr const char* kLowTier = "LOW";

/// The level of each letter: "a" armour, "h" helm and "w" weapon are always there.
using GearLevels = std::map<std::string, int>;
GearLevels ParseVyp(std::string_view visual);

/// The player's own visual string; empty without a state.
std::string OwnVisual();

/// The tier that a table of entries like "5=HIGH" gives for exactly that level, or "LOW".
std::string SectTierOf(std::span<const std::string> table, int row);

struct GearTiers {
    std::string body;
    std::string spear;  ///< the weapon, whatever its kind

    /// For the labs: they win over tables and launch options.
    static inline std::optional<std::string> DevBodyTier;
    static inline std::optional<std::string> DevSpearTier;
};
GearTiers SectTiers(const std::string& code, std::string_view visual);

}  // namespace Orvessa::Keepwright
