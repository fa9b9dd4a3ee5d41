#pragma once

#include <string>
#include <vector>

#include "content/generator/kit/mesh/mesh.hpp"

namespace Orvessa::Keepwright::Content::Models {

/// One part (base, wall or roof) of one bay of a house, in metres. It runs from x = 0 toward -x.
struct HouseModule {
    std::string asset;
    Mesh mesh;
};

/// The fifteen modules. They are cut from one long house, so that any row of them joins up.
std::vector<HouseModule> HouseModules();

}  // namespace Orvessa::Keepwright::Content::Models
