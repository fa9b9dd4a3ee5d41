// Which building the player sees at a point of the screen.
#pragma once

#include <limits>

#include "base/building/building.hpp"
#include "engine/render/camera.hpp"

namespace Orvessa::Keepwright {

/// The nearest 3D building whose walls or roof cover the point, though its foot is elsewhere. None
/// in the 2D view.
Handle<Building> BuildingUnder(Vec2 screenPoint);

/// The standing wall that a ray meets first.
struct WallInView {
    Handle<Building> wall;
    float distance = std::numeric_limits<float>::max();  ///< in lengths of the ray's direction
};
WallInView WallAt(const Ray& ray);

/// How far along the ray it meets what shows of a model, in lengths of its direction. Nothing when
/// it misses.
std::optional<float> DistanceToModel(const Node& model, const Ray& ray);

}  // namespace Orvessa::Keepwright
