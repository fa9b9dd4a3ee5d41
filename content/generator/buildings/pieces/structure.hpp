// The pieces that buildings are put together from. Each stands around its builder's origin, faces
// -z, and is measured in grid cells. One that carries something returns the builder on its top.
#pragma once

#include "content/generator/buildings/pieces/style.hpp"
#include "content/generator/kit/mesh/builder.hpp"

namespace Orvessa::Keepwright::Content::Models {

/// A roof whose eaves lie at height 0, with its ridge along x.
struct RoofShape {
    glm::vec2 eaves{2};  ///< its plan, x by z
    float rise = 0.8f;
    /// The plan of its top: a length and 0 for a ridge, nothing for a peak, and both for a skirt
    /// around an upper storey.
    glm::vec2 top{0};
};

/// Tiles sag and turn up at the corners; thatch bulges.
void Roof(const Builder& site, const Style& style, const RoofShape& shape);

/// The four corners of a plan (x by z), at height 0.
Points CornersOf(glm::vec2 plan);

/// A low base with steps at the front.
Builder Plinth(const Builder& site, const Style& style, glm::vec2 plan);

void Post(const Builder& site, const Style& style, glm::vec3 at, float height);
/// Posts in a row along x, from one end of `length` to the other.
void Colonnade(const Builder& site, const Style& style, float length, float height, int posts);

/// Four walls with corner posts, a door and windows.
Builder Walls(const Builder& site, const Style& style, glm::vec3 size);
/// A door, flat on a wall.
void Door(const Builder& wall, const Style& style, glm::vec2 size);
/// A square window, flat on a wall, with the middle of its sill at `at`.
void AddWindow(const Builder& wall, const Style& style, glm::vec3 at, float size);

/// A roof with deep eaves that suits a body of this plan; a square one gets a peak.
Builder RoofOver(const Builder& top, const Style& style, glm::vec2 plan);
/// A skirt of roof around a body of this plan, up to a smaller storey, whose floor it returns.
Builder SkirtOver(const Builder& top, const Style& style, glm::vec2 plan, glm::vec2 upperPlan);

/// Plinth, walls and roof.
void House(const Builder& site, const Style& style, glm::vec3 size);
/// A roof on four posts.
void Shelter(const Builder& site, const Style& style, glm::vec3 size);

/// A solid tower that narrows upward, with a cornice.
Builder Keep(const Builder& site, const Style& style, glm::vec3 size);
/// Splayed, braced legs under a deck.
Builder Stilts(const Builder& site, const Style& style, float width, float height);
/// An eight-sided platform for an engine of war.
Builder Emplacement(const Builder& site, const Style& style, float radius);

/// Merlons around a plan, `count` to a side; stakes in the first stage.
void Battlements(const Builder& site, const Style& style, glm::vec2 plan, int count);
/// Posts and a rail.
void Fence(const Builder& site, const Style& style, glm::vec3 from, glm::vec3 to);

/// A square festival flag with a flame-tongued border, on a pole.
void Banner(const Builder& site, float height, const Finish& cloth);

}  // namespace Orvessa::Keepwright::Content::Models
