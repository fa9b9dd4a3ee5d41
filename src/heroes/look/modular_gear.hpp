// Dresses the modular hero, whose one model carries every piece of gear.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/render/assets/material.hpp"
#include "heroes/look/model_parts.hpp"
#include "heroes/look/modular_def.hpp"
#include "heroes/look/weapon_energy.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

// ---- The materials of the modular hero's gear. Each is made once, and shared by all figures.

/// The plain material when the shader is missing.
Ref<Material> EnergyMaterial(const ModEnergy& energy, const ModMat& source);
/// Null when the shader is missing.
Ref<Material> AuraMaterial(const ModEnergy& energy);

inline constexpr const char* kModularModel = "ZARN_3D/SHAOLIN_MODULAR";

/// What a slot shows at a level.
struct SlotChoice {
    std::vector<std::string> pieces{};
    std::string description{};
    std::vector<std::string> matOverrideNow{};
};
SlotChoice ResolveSlot(const ModSlot& slot, int level);

struct ModOutfit {
    std::string info{};
    MeshCounts counts{};  ///< of the pieces on show
};
/// Shows the pieces that the visual asks for, in their materials.
ModOutfit ModApplyModel(Handle<Node> root, const std::string& visual,
                        const Ref<const ModDef>& definition = LoadModDef());

/// The level of detail of pieces in battle.
constexpr IntegerOption BATTLE_LOD{"-zarnwpnlod", 1};
/// Heroes of the current family go without their sabre.
constexpr OnWhenOne HidesSabre{"-zarnnatnowpn"};
/// Of each piece on show, leaves that level of detail, or else the piece itself.
void ModApplyLod(Handle<Node> root, int level);

/// Lights the weapons on show that have energy and puts out the others. Gives the last one lit.
Handle<ZARN_WeaponEnergy> ModApplyEnergy(Handle<Node> root, int layer, float worldScale);

}  // namespace Orvessa::Keepwright
