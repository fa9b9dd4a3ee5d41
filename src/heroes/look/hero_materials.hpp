// The lit materials of heroes, and the light that a body gives off.
#pragma once

#include <string>

#include "engine/render/material.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// A map that is missing is left out.
struct Surface {
    std::string name{};
    Ref<Texture> baseColor{};
    Ref<Texture> normal{};
    float normalStrength = 1;
    Ref<Texture> metalSmooth{};
    float glossScale = 1;  ///< of that map
    float metallic = 0;
    float smoothness = 0.25f;
};
Ref<Material> LitMaterial(const Surface& surface, Ref<Shader> shader = Shader::Lit());

/// A material as a file holds one: the first of a model. Null without that.
Ref<Material> StoredMaterial(std::string_view path);

/// The shader at a path; without that, a loaded one of that inner name; else null.
Ref<Shader> FindShader(std::string_view path, std::string_view name);

/// Null for an empty path too.
Ref<Texture> TextureAt(const std::string& path);

/// A new material for a sect's body at a tier; without a code, for the plain native hero.
Ref<Material> NativeBodyMaterial(const std::string& code, const std::string& tier);

/// Makes all but the weapons of one model glow in `color` times `k`; 0 puts it out. Other models
/// that share its materials are not touched.
void SetAuraGlow(Handle<Node> model, Color color, float k);

}  // namespace Orvessa::Keepwright
