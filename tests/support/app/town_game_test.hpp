// Tests of the whole game that work the town and its raids with the mouse.
#pragma once

#include "tests/support/app/game_test.hpp"
#include "tests/support/battle/raid_test.hpp"

namespace Orvessa::Testing {

/// A `GameTest` that can also do what `RaidTest` and `TownTest` do.
class TownGameTest : public WithWholeGame<RaidTest> {};

}  // namespace Orvessa::Testing
