// Plants the city's ground: 3D trees for the 2D ones, groves for obstacles, and grass between.
#pragma once

#include "launch/option.hpp"
#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright {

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
