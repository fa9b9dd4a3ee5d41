// The first layer of a figure: it dresses the model, and keeps what there is to say about that.
#pragma once

#include <string>

#include "heroes/look/model_parts.hpp"
#include "heroes/look/weapon_energy.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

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
