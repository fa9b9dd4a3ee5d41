// Builds a hero's frames at run time, by painting its helm, armour and weapon over each other.
/// The layer sheets are reference art, so all of this gives nothing unless `QoDev` is on.
#pragma once

#include <array>
#include <optional>
#include <span>

#include "sprites/frame_set.hpp"

namespace Orvessa::Keepwright {

namespace LayeredHero {

/// The feet on the canvas that all layers share, from its top left.
inline constexpr int VY_ANCHOR_X = 160;
inline constexpr int VY_ANCHOR_Y = 218;

inline constexpr std::array kWeaponUnits{8, 9};

/// The rows of art that a hero's visual names.
struct Outfit {
    int armour = 0;
    int helm = 0;
    int weapon = 0;

    bool operator==(const Outfit&) const = default;
};

/// Nothing unless it is a hero's visual. A row that is not given is 0.
std::optional<Outfit> ParseVy(std::string_view visual);

/// The family of poses that goes with a weapon.
std::string Family(const std::string& prefix, int weaponRow);

/// Null where the layer has nothing to paint.
const FrameJ* LayerFrame(const SetJ& layer, int direction, int frame);

/// Eight directions of an action, on an atlas of their own. With `onlyUnits`, just those layers
/// are painted, and the set has `tips`.
Ref<FrameSet> LoadLayered(std::string_view visual, std::string_view action,
                          std::span<const int> onlyUnits = {});

}  // namespace LayeredHero

}  // namespace Orvessa::Keepwright
