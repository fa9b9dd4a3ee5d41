// The sheath of light, in the colour of the hero's element, round a sect's better weapons.
#pragma once

#include <string_view>

#include "engine/render/mesh_renderer.hpp"

namespace Orvessa::Keepwright {

/// How the name of every glow material begins.
inline constexpr std::string_view kGlowMaterialPrefix = "WPN_GLOW";

/// Gold, for metal, when the element is unknown.
Color ElemGlow(std::string_view element);

/// A material for one more slot of the weapon. Null without the shader or a mesh.
Ref<Material> WeaponGlowMat(const MeshRenderer& weapon, bool top);
/// The same at the intensity `k`, and moved towards a tint.
Ref<Material> WeaponGlowMatK(const MeshRenderer& weapon, bool top, float k, Color tint,
                             float tintAmount);

/// Drops the glows that a weapon has, and its empty slots.
void RemoveGlows(Renderer& weapon);

}  // namespace Orvessa::Keepwright
