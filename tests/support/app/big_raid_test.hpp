// The whole game in a raid on a grown town, with the hero and troops of every kind in view.
#pragma once

#include "tests/support/app/town_game_test.hpp"

namespace Orvessa::Testing {

class BigRaidTest : public TownGameTest {
public:
    static constexpr int kTroops = 100;

    /// Returns with the troops at the walls.
    void StartBigRaid();

private:
    /// Straight into the simulation, and too tough to fall while they are measured.
    static void LandTroops();
};

}  // namespace Orvessa::Testing
