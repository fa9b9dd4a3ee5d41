// How many objects there are, to find those that are left behind.
#pragma once

#include <map>
#include <string>

namespace Orvessa::Keepwright {

/// Of each class of component and asset, by the class's name.
std::map<std::string, int> Census();

}  // namespace Orvessa::Keepwright
