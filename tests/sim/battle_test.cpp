/*
 * Checks the rules of a battle on small towns made for each case. Blows are struck directly
 * through TakeDamage, after which the battle's terrain, loot, stars and trophies are compared.
 * Units and spells are only queued when added and enter as frames run, so those tests step frames
 * before looking at them.
 */
#include "sim/battle.hpp"

#include <climits>

#include <gtest/gtest.h>

#include "sim/install.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Keepwright::Samples {
namespace {

using enum Data::BuildingID;

TEST(Battle, BuildingsBlockTheirCoreAndRefuseDeploymentOnTheirWholeFootprint) {
    // A building of 3 by 3 blocks its one inner tile and one of 4 by 4 its inner four. At 1 by 1
    // the only tile is blocked, at 2 by 2 none is, while a wall of that size blocks all four.
    const struct {
        Data::Building building;
        int tiles;
    } cases[] = {{House(barracks, 10, 10, 1), 1}, {House(barracks, 10, 10, 2), 0},
                 {House(barracks, 10, 10, 3), 1}, {House(barracks, 10, 10, 4), 4},
                 {House(wall, 10, 10, 2), 4},     {Master(10, 10), 0}};
    for (const auto& c : cases) {
        const auto battle = StartBattle({c.building});
        EXPECT_EQ(battle->terrain.BlockedTileCount(), c.tiles);
        // Three rows from y = 10 end at 12, where a unit is refused; 13 is the first free row.
        EXPECT_FALSE(battle->CanAddUnit(10, 9 + c.building.rows));
        EXPECT_TRUE(battle->CanAddUnit(10, 10 + c.building.rows));

        battle->_buildings[0].TakeDamage(1000.0f, *battle);
        EXPECT_EQ(battle->terrain.BlockedTileCount(), 0);
        EXPECT_TRUE(battle->CanAddUnit(10, 10));
    }
}

TEST(Battle, LootFollowsDamageAndStarsFollowDestruction) {
    Data::Building hall = House(townhall, 10, 10);
    hall.level = 11;
    hall.goldStorage = 1000;
    Data::Building mine = House(darkelixirmine, 20, 20);
    mine.darkStorage = 100;
    int stars = 0;
    const auto battle = StartBattle({hall, mine}, {}, {.starCallback = [&] { ++stars; }});
    battle->winTrophies = 25;
    battle->loseTrophies = 9;
    const auto hit = [&](int index, float damage) {
        battle->_buildings[index].TakeDamage(damage, *battle);
    };

    int shown = 0;
    battle->_buildings[0].callbacks.damageCallback = [&](auto...) {
        shown = battle->GetlootedResources().lootedGold;
    };
    hit(0, 25.0f);
    EXPECT_EQ(shown, 25) << "and not what there was before the blow";
    hit(1, 50.0f);
    // The hall lost 25 of 100 health and gives a quarter of its 100 lootable gold. Half of the
    // mine's 75 is 37.5, cut to 37.
    EXPECT_EQ(battle->GetlootedResources(),
              (Sim::LootedResources{
                  .lootedGold = 25, .lootedDark = 37, .lootableGold = 100, .lootableDark = 75}));
    // Without a star the battle counts as lost, so loseTrophies is taken off.
    EXPECT_EQ(battle->GetTrophies(), -9);
    hit(0, 500.0f);
    EXPECT_EQ(stars, 2) << "the hall and half the town at once";
    EXPECT_EQ(battle->GetTrophies(), 24);
    hit(1, 50.0f);
    // The mine fell to the blow before; hitting it again must not add a star or push the
    // percentage past 1.
    hit(1, 50.0f);
    EXPECT_EQ(stars, 3);
    EXPECT_EQ(battle->GetTrophies(), 25);
    EXPECT_EQ(battle->percentage, 1.0);
}

TEST(Battle, AWarUsesTheWarLayoutAndLeavesOutWhatItDoesNotPlace) {
    Data::Building placed = House(cannon, 1, 1);
    placed.warX = 7;
    placed.warY = 0;
    const auto buildings =
        Data::BuildingsToBattleBuildings({House(townhall, 5, 5), placed}, Data::BattleType::war);
    // The hall has no war position and is left out, whereas a warY of 0 is a valid one.
    ASSERT_EQ(buildings.size(), 1u);
    // War position (7, 0) moved by 2 on both axes; the home position (1, 1) plays no part.
    EXPECT_EQ(buildings[0].Origin(), (Battle::BattleVector2Int{9, 2}));
}

TEST(Battle, DeploymentsEnterLastFirstUntilTheEndAndTheClockStopsTheBattle) {
    const auto battle = StartBattle({House(barracks, 10, 10)});
    Data::Unit wounded = Bystander();
    wounded.zarnStartHealth = 30;
    battle->AddUnit(wounded, 0, 0);
    battle->AddUnit(Bystander(), 1, 0);
    EXPECT_FALSE(battle->CanBattleGoOn()) << "queued units do not count";
    battle->end = true;
    // Refused because the battle has ended, so only the two units queued earlier enter.
    battle->AddUnit(Bystander(), 2, 0);
    RunFrames(*battle, 2399);

    ASSERT_EQ(battle->_units.size(), 2u);
    EXPECT_EQ(battle->_units[0].positionOnGrid(), (Battle::BattleVector2{1.5f, 0.5f}));
    // The wounded unit was queued first and so entered second. Its starting health of 30 is also
    // its ceiling, so healing adds nothing.
    battle->_units[1].Heal(50.0f);
    EXPECT_EQ(battle->_units[1].health, 30.0f);
    EXPECT_TRUE(battle->CanBattleGoOn());
    // After 2399 frames the battle could still go on; this one uses up its time.
    RunFrames(*battle, 1);
    EXPECT_FALSE(battle->CanBattleGoOn());
}

TEST(Battle, CopiesTheProcesssSwitchesAtItsStartUnlessItHasItsOwn) {
    setenv("ZARN_KIM_EXP", "A", 1);
    setenv("ZARN_TV_BONLOI_SEC", "0.25", 1);
    // The last -zarnkimexp wins over the earlier one and over the environment, and " b " is read
    // without regard to spaces or case.
    InstallSim(std::vector<std::string>{"game", "-zarnkimexp", "D", "-zarnkimexp", " b ",
                                        "-zarntvbalance", "experimental", "-zarnrouteforce"});
    Battle battle;
    battle.Initialize({});
    EXPECT_FALSE(StartBattle({})->switches.zarnKim);
    // Clears the shared switches for later tests. The checks below come after it on purpose: the
    // battle must have kept copies.
    Sim::ProcessSwitches() = {};

    EXPECT_EQ(battle.switches.zarnKim.value().name, "SHAOLIN_BALANCE_CANDIDATE_B");
    EXPECT_EQ(battle.switches.zarnTv.value().bonloiSecondary, 0.25f);
    EXPECT_FALSE(battle.switches.zarnRoute);
}

TEST(Battle, SenselessRecordsAndCellsGiveDefinedResults) {
    Data::Building idle = Defence(cannon, 2, 2);
    idle.speed = 0.0f;
    // Positions and sizes of INT_MAX would overflow a plain sum of the two.
    const auto battle =
        StartBattle({idle, House(barracks, INT_MAX, 3), House(barracks, 20, 20, 3, 0),
                     House(armycamp, 44, 44, INT_MAX)});
    Data::Unit lame = Troop();
    lame.moveSpeed = 0.0f;
    battle->AddUnit(lame, 2, 2);
    battle->AddUnit(lame, 0, 0);
    // Queued last, so it becomes _units[0]. The unit in the corner follows as 1 and the one beside
    // the cannon as 2.
    battle->AddUnit(Troop(), INT_MAX, INT_MIN);
    battle->AddSpell({}, INT_MIN, 5);
    RunFrames(*battle, 30);

    EXPECT_EQ(battle->_units[0].target, -1) << "no path leads from outside the grid";
    // The unit outside the grid looks for a path again in each of the 30 frames and fails each
    // time.
    EXPECT_EQ(battle->stats.pathFailures, 30);
    EXPECT_EQ(battle->_units[1].positionOnGrid(), (Battle::BattleVector2{0.5f, 0.5f}));
    EXPECT_EQ(battle->_buildings[0].health, 980.0f)
        << "who cannot walk still strikes where it stands";
    EXPECT_EQ(battle->_units[2].health, 100.0f) << "a defence without an interval never fires";
    EXPECT_TRUE(battle->_spells[0].done);
}

}  // namespace

}  // namespace Orvessa::Keepwright::Samples
