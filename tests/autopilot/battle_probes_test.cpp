// What the combat phases read and write. tools/run-phases plays the phases themselves.
#include "autopilot/steps/battle_probes.hpp"

#include <gtest/gtest.h>

#include "autopilot/steps/combat_texts.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Keepwright {
namespace {

TEST(BattleProbes, TheNearestBuildingIsOfTheWantedSortAndWithinTheBounds) {
    using namespace Samples;
    const auto battle = StartBattle({Master(11, 10), Wall(12, 10), Wall(10, 12), Wall(10, 9),
                                     House(Data::BuildingID::barracks, 14, 9)});
    const Probe::BuildingSearch anything{.walls = true, .nonWalls = true, .maxDist = 40};
    EXPECT_EQ(Probe::NearestBuilding(*battle, anything), -1) << "without a hero";

    battle->AddUnit(Hero({Skill(Data::ZarnTarget::SELF)}), 10, 10);
    const std::vector<Battle::Building> asBuilt = battle->_buildings;
    battle->ExecuteFrame();
    battle->_buildings = asBuilt;
    battle->_buildings[3].health = 0;
    battle->_units[0].position = Battle::GridToWorldPosition(Sim::TownCellToBattleCell(10, 10));

    const std::pair<Probe::BuildingSearch, int> cases[] = {
        {anything, 1},  // not the master, not the ruin, and the first of two alike
        {{.nonWalls = true, .maxDist = 40}, 4},
        {{.walls = true, .maxDist = 2}, -1},
        {{.walls = true, .maxDist = 3, .minDist = 2}, 1},
        {{.walls = true, .nonWalls = true, .maxDist = 40, .minDist = 2.1f}, 4},
        {{.maxDist = 40}, -1}};
    for (const auto& [search, nearest] : cases) {
        EXPECT_EQ(Probe::NearestBuilding(*battle, search), nearest)
            << search.minDist << " to " << search.maxDist;
    }
}

TEST(BattleProbes, WithoutABattleEachGivesItsNothing) {
    EXPECT_EQ(Probe::HeroStr(), "-");
    EXPECT_EQ(CoStat(), "-");
    EXPECT_EQ(Probe::C(-1), 0);
    EXPECT_EQ(Probe::BScreen(7), Vec2(0));
    EXPECT_EQ(Probe::NearestBuilding({.walls = true, .maxDist = 40}), -1);
}

TEST(CombatTexts, ASlotNamesItsReachAndEffectsWhateverItsMode) {
    Data::ZarnHeroSlot skill{.skillId = "S", .name = "Tên", .vfxProfile = "V", .targetMode = 99};
    EXPECT_EQ(SlotStr(skill), "S Tên tm= cd=5 tam=4 vfx=V");
    skill.targetMode = Data::ZarnTarget::DIRECTIONAL;
    skill.lineLength = 5.2f;
    skill.hitCount = skill.dotKind = 2;
    skill.dotSec = skill.buffSec = skill.stunSec = 1;
    EXPECT_EQ(SlotStr(skill), "S Tên tm=DIRECTIONAL cd=5 tam=5.2 vfx=V x2 dot2 stun buff");
}

}  // namespace
}  // namespace Orvessa::Keepwright
