// The trees, rocks and tufts that the 2D grounds have scattered, as the city finds them.
#pragma once

#include <optional>

#include "engine/render/sprite_renderer.hpp"

namespace Orvessa::Keepwright {

struct GroundProp {
    Handle<SpriteRenderer> sprite;
    std::string kind;     ///< "tree", "bush", "rock", "stone", "flower" or "tuft"
    bool atHome = false;  ///< of the home ground, not of a battle's
    Vec2 cell{0.0f};
    std::uint64_t key = 0;  ///< the same for two of one name in one place
};

/// The home ground's, shown or not, and a battle's that are shown. Nothing without a usable grid.
std::optional<std::vector<GroundProp>> FindGroundProps();

}  // namespace Orvessa::Keepwright
