// What the combat phases read and write. tools/run-phases plays the phases themselves.
#include "autopilot/steps/battle_probes.hpp"

#include <gtest/gtest.h>

#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/fingers.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Keepwright {
namespace {

TEST(BattleProbes, TheNearestBuildingIsOfTheWantedSortAndWithinTheBounds) {
    using namespace Samples;
    // Results are indices in this list, so its order matters: 0 is the master, 1 to 3 are walls
    // and 4 is the barracks.
    const auto battle = StartBattle({Master(11, 10), Wall(12, 10), Wall(10, 12), Wall(10, 9),
                                     House(Data::BuildingID::barracks, 14, 9)});
    const Probe::BuildingSearch anything{.walls = true, .nonWalls = true, .maxDist = 40};
    EXPECT_EQ(Probe::NearestBuilding(*battle, anything), -1) << "without a hero";

    battle->AddUnit(Hero({Skill(Data::ZarnTarget::SELF)}), 10, 10);
    // The frame may harm buildings or move the hero, so the buildings are put back from this copy
    // and he is set on his cell again. The distances below rest on both.
    const std::vector<Battle::Building> asBuilt = battle->_buildings;
    battle->ExecuteFrame();
    battle->_buildings = asBuilt;
    battle->_buildings[3].health = 0;
    battle->_units[0].position = Battle::GridToWorldPosition(Sim::TownCellToBattleCell(10, 10));

    // Walls 1 and 2 both stand two cells off, and the lower index wins. A maxDist of 2 leaves them
    // out while a minDist of 2 keeps them, so only the lower bound is inclusive. A minDist of 2.1
    // passes over both to the barracks, and a search for neither sort finds nothing.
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

/// A battle with a hero on its first frame's cell, and everything standing.
std::shared_ptr<Battle> BattleWithHero(std::vector<Data::Building> buildings, int x, int y) {
    std::shared_ptr<Battle> battle = Samples::StartBattle(std::move(buildings));
    const std::vector<Battle::Building> asBuilt = battle->_buildings;
    battle->AddUnit(Samples::Hero({Samples::Skill(Data::ZarnTarget::DIRECTIONAL)}), x, y);
    battle->ExecuteFrame();
    battle->_buildings = asBuilt;
    battle->_units[0].position = Battle::GridToWorldPosition(Sim::TownCellToBattleCell(x, y));
    return battle;
}

TEST(Aiming, PicksTheNearestOrTheSecondNearestOfAllButWalls) {
    using namespace Samples;
    const auto barracks = [](int x, int y) { return House(Data::BuildingID::barracks, x, y, 1); };
    const auto battle = BattleWithHero(
        {barracks(10, 14), Wall(10, 11), barracks(14, 10), barracks(10, 20)}, 10, 10);
    // Barracks 0 and 2 are both four cells away and 3 is ten. On a tie the first counts as nearest
    // and the other as second; with 0 excluded, these places pass to 2 and 3.
    const struct {
        int exclude;
        bool farther;
        int picked;
    } cases[] = {{-1, false, 0}, {-1, true, 2}, {0, false, 2}, {0, true, 3}};
    for (const auto& each : cases) {
        EXPECT_EQ(PaPick(*battle, each.exclude, each.farther), each.picked)
            << each.exclude << each.farther;
    }
    // With one candidate left, asking for the farther falls back to it; once that is excluded too,
    // the answer is -1.
    battle->_buildings[2].health = battle->_buildings[3].health = 0;
    EXPECT_EQ(PaPick(*battle, -1, true), 0) << "the only one";
    EXPECT_EQ(PaPick(*battle, 0, true), -1);
}

TEST(Aiming, PrefersAGuardWithinNineCells) {
    using namespace Samples;
    const auto hall = House(Data::BuildingID::townhall, 10, 12, 1);
    // The hall is two cells from the hero. A guard at x 18 is eight cells off and still wins; at
    // 19 it is nine off and the hall is taken, so the limit itself is outside.
    const auto nearest = [&](int guardX) {
        const auto battle =
            BattleWithHero({hall, House(Data::BuildingID::guard, guardX, 10, 1)}, 10, 10);
        return MxNearestAlive(*battle);
    };
    EXPECT_EQ(nearest(18), 1);
    EXPECT_EQ(nearest(19), 0);
}

TEST(Aiming, FindsTheLineThatStrikesTheMost) {
    using namespace Samples;
    const auto tent = [](int x, int y) { return House(Data::BuildingID::armycamp, x, y, 1); };
    const auto battle =
        BattleWithHero({tent(13, 10), tent(10, 13), tent(10, 15), Master(7, 10)}, 10, 10);
    // A lane of length 6 from (10, 10) takes in one tent along x but two along y, at 3 and 5
    // cells.
    Data::ZarnHeroSlot skill = Skill(Data::ZarnTarget::DIRECTIONAL);
    skill.lineLength = 6;
    skill.lineWidth = 1;
    const StraightAim most = McBestDir(*battle, skill);
    EXPECT_EQ(most.bestN, 2);
    EXPECT_GT(most.direction.y, 0.9f);
    // The function passed in replaces the count of hits as the score, so the single master at (7,
    // 10) beats the two tents.
    const StraightAim master =
        McBestDir(*battle, skill, [](const StraightAim& aim) { return aim.hitsMaster ? 1 : 0; });
    EXPECT_LT(master.direction.x, -0.9f);

    // Nothing stands within one cell, so no aim scores and the direction stays at its fallback.
    skill.lineLength = 1;
    EXPECT_EQ(McBestDir(*battle, skill).bestN, 0);
    EXPECT_EQ(McBestDir(*battle, skill).direction, Vec2(1, 0));
}

TEST(BattleProbes, WithoutABattleEachGivesItsNothing) {
    EXPECT_EQ(Probe::HeroStr(), "-");
    EXPECT_EQ(CoStat(), "-");
    EXPECT_EQ(PaPick(), -1);
    EXPECT_EQ(McBestDir(Samples::Skill(Data::ZarnTarget::LINE)).bestN, 0);
    EXPECT_TRUE(Probe::McOver());
    EXPECT_EQ(Probe::C(-1), 0);
    EXPECT_EQ(Probe::BScreen(7), Vec2(0));
    EXPECT_EQ(Probe::NearestBuilding({.walls = true, .maxDist = 40}), -1);
}

TEST(CombatTexts, ASlotNamesItsReachAndEffectsWhateverItsMode) {
    // 99 is no known mode, so tm= stays empty; effects that are not set are not written.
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
