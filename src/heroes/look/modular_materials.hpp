// The materials of the modular hero's gear. Each is made once, and shared by all figures.
#pragma once

#include "engine/render/material.hpp"
#include "heroes/look/modular_def.hpp"

namespace Orvessa::Keepwright {

Ref<Material> ModMaterial(const ModMat& source);
/// The plain material when the shader is missing.
Ref<Material> EnergyMaterial(const ModEnergy& energy, const ModMat& source);
/// Null when the shader is missing.
Ref<Material> AuraMaterial(const ModEnergy& energy);

}  // namespace Orvessa::Keepwright
