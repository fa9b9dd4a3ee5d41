// What a weather brings into the air of the 3D town, and what such small things are drawn with.
#pragma once

#include "engine/render/assets/material.hpp"
#include "engine/scene/node.hpp"
#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {

/// The small life of each weather: leaves, fireflies, dust in the sun, snow, smoke over the houses.
struct ZARN_WeatherLife {
    /// Below `parent`, in the town that is built: beams of sun, leaves, fireflies, dust or snow,
    /// distant birds, and what the chimneys give off.
    static void Build(WeatherKind kind, Handle<Node> parent);
};

/// The materials of small things in the air. Each is made when it is first wanted.
namespace LifeMaterials {

const Ref<Material>& Light();  ///< a glowing dot
const Ref<Material>& Dot();    ///< a plain one: snow, smoke
const Ref<Material>& Leaf();
const Ref<Material>& Shaft();  ///< a beam of light, upright

/// A picture of one's own, drawn as sprites are.
Ref<Material> Picture(std::string name, Ref<Texture> picture);

}  // namespace LifeMaterials

}  // namespace Orvessa::Keepwright
