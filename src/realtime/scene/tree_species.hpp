// The trees and low plants that the rooms' scenes are planted with.
#pragma once

#include <string_view>

namespace Orvessa::Keepwright {

inline constexpr std::string_view kTrees[] = {
    "W_TREE_PINE_A",   "W_TREE_PINE_B",  "W_TREE_PINE_C",  "W_TREE_WILLOW_A", "W_BAMBOO_A",
    "W_TREE_BANYAN_A", "W_TREE_FLAME_A", "W_TREE_ARECA_A", "W_TREE_BANG_A",   "W_TREE_PINE_D"};
inline constexpr std::string_view kShrubs[] = {"W_SHRUB_A", "W_SHRUB_B"};
inline constexpr std::string_view kReed = "W_REED_A";

/// In metres, of a grown tree.
float HeightOfTree(std::string_view species);

}  // namespace Orvessa::Keepwright
