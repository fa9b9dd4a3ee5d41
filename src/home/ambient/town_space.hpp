// Places in the 3D town that is built. Lengths and heights are in metres.
#pragma once

#include "engine/particles/particle_system.hpp"

namespace Orvessa::Keepwright::TownSpace {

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
/// The same with particles that already play.
Handle<ParticleSystem> Emit(std::string name, Handle<Node> parent, Vec3 at,
                            const ParticleEffect& effect, const Ref<Material>& material);

}  // namespace Orvessa::Keepwright::TownSpace
