/*
 * Gives a tree's height by searching its species name for a known part: the first matching row
 * wins, so "W_BAMBOO_A" gives 4.2, while "W_TREE_PINE_A" matches none and gets 5.
 */
#include "realtime/scene/tree_species.hpp"

#include <algorithm>
#include <utility>

#include "core/strings.hpp"

namespace Orvessa::Keepwright {

float HeightOfTree(std::string_view species) {
    constexpr float kCommon = 5;
    constexpr std::pair<std::string_view, float> kHeights[] = {
        {"BAMBOO", 4.2f}, {"ARECA", 6.0f}, {"BANYAN", 5.6f}};
    const auto own = std::ranges::find_if(
        kHeights, [&](const auto& row) { return Strings::Contains(species, row.first); });
    return own != std::end(kHeights) ? own->second : kCommon;
}

}  // namespace Orvessa::Keepwright
