// Boards in the town on which damage numbers are laid out, with their captions.
#pragma once

#include <string_view>
#include <vector>

#include "effects/numbers/damage_feedback.hpp"

namespace Orvessa::Keepwright {

/// Point `slot` of a row of `count` across the screen.
Vec3 Board(int slot, int count);
/// Up to that many buildings around the middle of the screen, from left to right.
std::vector<Handle<Node>> DfTargets(int count);

/// Names the board at the top of the screen, and clears the captions of the last.
void Title(std::string_view text);
void ClearCaptions();
void Caption(Vec3 at, std::string_view text);

/// One number of each kind on a row of seven, raised by `by`.
void DfSpawnBoard(float by);

}  // namespace Orvessa::Keepwright
