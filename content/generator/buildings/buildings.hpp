#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

/// The town's buildings, walls, props and plants, as 3D models and as 2D sprites.
void GenerateBuildings(Output& output);

}  // namespace Orvessa::Keepwright::Content
