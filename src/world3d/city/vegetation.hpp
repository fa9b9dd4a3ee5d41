// Plants the city's ground: 3D trees for the 2D ones, groves for obstacles, and grass between.
#pragma once

#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright {

/// Obstacles, rocks and tufts are to stay as the 2D view draws them.
bool SmallPropsStayFlat();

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
