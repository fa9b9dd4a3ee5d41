#pragma once

#include "content/generator/buildings/pieces/style.hpp"
#include "content/generator/kit/mesh/builder.hpp"

namespace Orvessa::Keepwright::Content::Models {

inline constexpr int kWallTierCount = 11;

/// One cell of wall along x, for tier 1 to 11. The game stretches it to the tier's height.
void WallPiece(const Builder& site, int tier);
/// A cell of wall without its pole: it is as high as it looks.
void Rampart(const Builder& site, int tier);
/// A gatehouse to stand in a wall of that tier, three cells along x and one deep.
void Gate(const Builder& site, int tier);
/// The gate of a battlefield also closes the wall for some way to either side.
void FortressGate(const Builder& site);
/// Half of a gate's door, upright, from its hinge at the origin along +x.
void GateLeaf(const Builder& site, int tier);
/// How far that gate's hinges are from its middle.
inline constexpr float kGateHinge = 0.74f;
/// Stands where a wall of that tier turns a corner.
void WallPost(const Builder& site, int tier);
/// Plain stakes without colour: their texture is the game's all-purpose wood.
void Palisade(const Builder& site);

/// A wall of the 2D view is a pier on each cell, and a span toward each neighbour.
void WallPier(const Builder& site, const Style& style);
/// From the middle of a cell to the middle of the next along +x.
void WallSpan(const Builder& site, const Style& style);
/// Three piers and the spans between them.
void WallCorner(const Builder& site, const Style& style);

}  // namespace Orvessa::Keepwright::Content::Models
