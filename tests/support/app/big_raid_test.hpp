// The whole game in a raid on a grown town, with the hero and troops of every kind in view.
#pragma once

#include "tests/support/app/town_game_test.hpp"

namespace Orvessa::Testing {

class BigRaidTest : public TownGameTest {
public:
    static constexpr int kTroops = 100;

    /// Their skills, and the marks of their blows, are measured apart from the crowd.
    static inline const std::vector<std::string> kWithoutSkillEffects{
        "-zarnbench", "0", "-zarnworldreact", "0", "-zarnefkseal", "0"};

    /// Returns with the troops at the walls.
    void StartBigRaid(const std::string& route = "SECT_01_R1",
                      std::vector<std::string> options = kWithoutSkillEffects);

private:
    /// Straight into the simulation, and too tough to fall while they are measured.
    static void LandTroops();
};

}  // namespace Orvessa::Testing
