// Plants the city's ground: 3D trees for the 2D ones, groves for obstacles, and grass between.
#pragma once

#include <optional>

#include "engine/render/sprite_renderer.hpp"
#include "launch/option.hpp"
#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright {

/// The trees, rocks and tufts that the 2D grounds have scattered, as the city finds them.
struct GroundProp {
    Handle<SpriteRenderer> sprite;
    std::string kind;     ///< "tree", "bush", "rock", "stone", "flower" or "tuft"
    bool atHome = false;  ///< of the home ground, not of a battle's
    Vec2 cell{0.0f};
    std::uint64_t key = 0;  ///< the same for two of one name in one place
};

/// The home ground's, shown or not, and a battle's that are shown. Nothing without a usable grid.
std::optional<std::vector<GroundProp>> FindGroundProps();

/// The ground stays as the 2D view has it, with its obstacles, rocks and tufts.
constexpr OnWhenOne GroundStaysFlat{"-zarnw3dqo"};

/// Outlives the cities, so that the home town's trees need not be made again after every change.
class Vegetation {
public:
    void ReplaceVeg(City& city);
    /// Takes the home town's trees out of a city that is about to go.
    void Rescue(const City& city) const;

private:
    void Reuse(City& city) const;

    Handle<Node> vegCache;
    std::string vegCacheSig;  ///< of the props and obstacles that it was made for
    std::vector<Handle<Node>> vegCacheGos;
};

}  // namespace Orvessa::Keepwright
