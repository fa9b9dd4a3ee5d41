#pragma once

#include <vector>

#include "base/building/building.hpp"

namespace Orvessa::Keepwright {

struct BenchTarget {
    Handle<Building> building;
    float distance = 0;  ///< from the hero, in metres of the 3D world
};

/// The buildings of the battle on show between two distances from the hero, nearest first. Walls,
/// ornaments and obstacles are none; `Data::BuildingID`s to leave out can be added.
std::vector<BenchTarget> BenchTargets(Vec3 hero, float nearest, float farthest,
                                      const std::vector<Data::BuildingID>& also = {});

}  // namespace Orvessa::Keepwright
