#pragma once

#include "core/ordered_map.hpp"
#include "launch/launch_words.hpp"

namespace Orvessa::Keepwright {

/// The words of each named launch profile.
const OrderedMap<std::string, Words>& ProfileTable();

}  // namespace Orvessa::Keepwright
