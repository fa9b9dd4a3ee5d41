#pragma once

#include <string>
#include <string_view>

#include "engine/render/renderer.hpp"

/// Which part of the scene a renderer belongs to, told by its kind, its shader and its name.
namespace Orvessa::Keepwright::RendererGroups {

/// "ground", "houses", "walls", "props", "vegetation", "characters", "particles" or "other".
std::string_view GroupOfFull(const Renderer& renderer);
/// Of vegetation: "veg_tree", "veg_bush", "veg_grass", "veg_bamboo", "veg_hs" or "veg_other".
std::string_view VegKind(const Renderer& renderer);
/// Of the first material; empty without one.
std::string ShaderName(const Renderer& renderer);

}  // namespace Orvessa::Keepwright::RendererGroups
