// How many objects there are, to find those that are left behind.
#pragma once

#include <map>
#include <string>

namespace Orvessa::Testing {

/// Of each class of component and asset.
std::map<std::string, int> Census();

}  // namespace Orvessa::Testing
