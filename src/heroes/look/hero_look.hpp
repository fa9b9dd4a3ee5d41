// The first layer of a figure: it dresses the model, and keeps what there is to say about that.
#pragma once

#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "heroes/look/model_parts.hpp"
#include "heroes/look/weapon_energy.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

// ---- What a hero's visual string ("VYP:a6:h8:w19") says about its gear, and the tiers that a
// sect's model shows for it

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

class HeroLook {
public:
    /// The summary of the last sect figure that was built.
    static inline std::string SectInfo;

    explicit HeroLook(HeroRig& rig);

    /// Makes the body glow in `color` times `k`; 0 puts it out.
    void SetAuraGlow(Color color, float k) const;

    /// That of the modular hero's weapon; most have none.
    Handle<ZARN_WeaponEnergy> WpnEnergy;

    // For the labs and the autopilot
    int Tris() const { return counts_.triangles; }
    int Verts() const { return counts_.vertices; }
    std::string Info;
    std::string MatInfo;
    std::string ModVisual;
    std::string ModInfo;

private:
    /// Empty when the figure stands on no battle unit.
    std::string UnitVisual() const;
    std::string ModSourceVisual() const;

    void DressNative();
    void DressSect();
    void DressOlderBodies(const Ref<Material>& bodyMat);
    void DressSabre(const Ref<Material>& bodyMat) const;
    void ModApply(const std::string& visual);
    void Report();

    HeroRig& rig_;
    MeshCounts counts_;
};

}  // namespace Orvessa::Keepwright
