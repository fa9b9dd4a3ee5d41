// What the small things in the air are drawn with. Each is made when it is first wanted.
#pragma once

#include "engine/render/material.hpp"

namespace Orvessa::Keepwright::LifeMaterials {

const Ref<Material>& Light();  ///< a glowing dot
const Ref<Material>& Dot();    ///< a plain one: snow, smoke
const Ref<Material>& Leaf();
const Ref<Material>& Shaft();  ///< a beam of light, upright

/// A picture of one's own, drawn as sprites are.
Ref<Material> Picture(std::string name, Ref<Texture> picture);

}  // namespace Orvessa::Keepwright::LifeMaterials
