// Measures a weapon from its meshes: which way its shaft runs, and where a palm holds it.
#pragma once

#include <optional>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

struct WeaponShape {
    // In the weapon's own space.
    Vec3 shaft{0};  ///< of length 1, pointing away from the palm
    Vec3 grip{0};
    float len = 0;  ///< in the room
};

/// Most of the way from a hand to its middle finger; the hand itself without one.
Vec3 Palm(Handle<Node> hand, Handle<Node> middleFinger);

/// From all that shows of it but tassels, with the vertices that it moves in the model's skins.
std::optional<WeaponShape> MeasureWeapon(const Node& model, Handle<Node> weapon, Vec3 palm);
/// From the plain meshes below it alone, and only from the named weapons if there are any.
std::optional<WeaponShape> MeasureShaft(Handle<Node> weapon, Vec3 palm);

/// The weapon's own axis that points most nearly at the ground.
Vec3 LowestAxis(const Node& weapon);

}  // namespace Orvessa::Keepwright
