// Places in the 3D town that is built. Lengths and heights are in metres.
#pragma once

#include <initializer_list>
#include <optional>

#include "engine/math/bounds.hpp"
#include "engine/particles/particle_system.hpp"
#include "world3d/city/site.hpp"

namespace Orvessa::Keepwright {

namespace TownSpace {

/// The middle of the building grid.
inline constexpr Vec2 kMiddle{23, 23};

/// Empty while no town is built. Whatever is put below it goes with the town.
Handle<Node> Root();
/// In the world; the town must be built.
Vec3 At(Vec2 cell, float height = 0);
/// So many cells in a row.
float Length(float cells);

/// A new node on the town's layer, at a point of the world.
Handle<Node> Place(std::string name, Handle<Node> parent, Vec3 at);
/// A new node there whose particles already play.
Handle<ParticleSystem> Emit(std::string name, Handle<Node> parent, Vec3 at,
                            const ParticleEffect& effect, const Ref<Material>& material);

}  // namespace TownSpace

// ---- What the town's life asks of the buildings that it adorns

/// Around what shows of a building or a prop, in the world. What life has added to it, below a node
/// whose name begins with "~", does not count.
std::optional<Bounds> RendBounds(Handle<Node> model);

/// The site's type contains one of these.
bool IsOfType(const Site& site, std::initializer_list<std::string_view> parts);

}  // namespace Orvessa::Keepwright
