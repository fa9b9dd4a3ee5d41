// Where in the 2D view a building is aimed at.
#pragma once

#include "base/building/building.hpp"

namespace Orvessa::Keepwright {

/// The middle of its footprint.
Vec3 CellCenter(const Building& building);
/// Where its guard stands, who may have walked off; for any other building, `CellCenter`.
Vec3 VisualCenter(const Building& building);

}  // namespace Orvessa::Keepwright
