// Makes the template of every kind of building from the content's pictures.
#pragma once

#include "base/building/building.hpp"

namespace Orvessa::Keepwright {

/// One for each kind that "Buildings/index" lists, below `holder`, which should be inactive.
std::vector<Handle<Building>> BuildBuildingTemplates(Handle<Node> holder, const CellLayout& layout);

}  // namespace Orvessa::Keepwright
