// Flags and discs in the colours of the two sides, and gold for the player's own.
#pragma once

#include "engine/render/mesh_renderer.hpp"

namespace Orvessa::Keepwright {

enum class Banner { Allies, Enemies, Own };

/// The sides are 0 and 1.
inline Banner BannerOf(int team) {
    return team == 0 ? Banner::Allies : Banner::Enemies;
}

const Ref<Material>& TeamMat(Banner banner);
const Ref<Material>& Timber();

/// A box without a shadow, in the middle of its size.
Handle<Node> Box(Handle<Node> parent, Vec3 place, Vec3 size, const Ref<Material>& material);
/// A pole with a cloth.
Handle<Node> Flag(Handle<Node> parent, Vec3 place, float height, Banner banner);
/// Flat on the ground, of the player's gold.
Handle<Node> Disc(Handle<Node> parent, std::string name, float width);

}  // namespace Orvessa::Keepwright
