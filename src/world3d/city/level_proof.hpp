// A developer's layout that shows each model at three levels side by side.
#pragma once

#include "launch/option.hpp"
#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright {

inline constexpr std::string_view LV_ROWS[] = {"HALL",       "GRANARY",   "FARM",     "GOLD_MINE",
                                               "BLACKSMITH", "WAREHOUSE", "WALL_GATE"};

/// The layout is asked for.
constexpr OnWhenOne LvProof{"-zarnw3dlvproof"};
/// At home it replaces the town, and must come before the walls. In battle it stands beside it.
void PlaceLvProof(City& city);

constexpr int LvRowY(int row) {
    return 6 * row + 1;
}
constexpr int LvColX(int column) {
    return 8 * column + 6;
}

}  // namespace Orvessa::Keepwright
