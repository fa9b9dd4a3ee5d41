// A raid as the 3D city shows it.
#include "session/slice_client.hpp"
#include "sprites/install.hpp"
#include "stage/battle_on_show.hpp"
#include "tests/support/battle/raid_test.hpp"
#include "tests/support/sim/builders.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/install.hpp"
#include "world3d/weather_look.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

// Runs a searched raid with the sprites and the 3D city installed. The tests change health in the
// simulation and then let time pass, because the city takes up the change in its own frames.
class CityDamage : public Testing::RaidTest {
protected:
    void InstallModules() override {
        RaidTest::InstallModules();
        InstallSprites();
        InstallWorld3D();
    }

    void SetUp() override {
        SignInToRaid(1, 5);
        RunFor(0.5f);
        Search();
        // Gives the city time to stand before a test reads its buildings and counts.
        RunFor(0.6f);
    }

    static const City& Town() { return ZARN_W3DCity::Current(); }
    // Finds the first building of the type. The type must exist in the town, since the result is
    // used without a check.
    static const Live& LiveOf(std::string_view type) {
        return *std::ranges::find(Town().lives, type, [](const Live& live) { return live.s.type; });
    }
    // Sets a share of full health, where 0 means destroyed. It touches only the simulation, so
    // call RunFor() before looking at the city.
    static void SetHealth(int simIndex, float share) {
        Sim::Building& building = ZARN_World3D::LiveSim()->_buildings.at(simIndex);
        building.health = share * building.building.health;
    }
    /// The middle of its footprint in the 2D world.
    static Vec3 PointOf(const Live& live) { return ZARN_World3D::To2D(Town().FootCenter(live)); }
    // Hidden nodes are skipped, so the result is what can be seen now.
    static int CountShown(std::string_view name) {
        return std::ranges::count(Town().cityRoot->Tree(Inactive::Skip), name, &Node::Name);
    }
};

TEST_F(CityDamage, BuildingsDarkenAndCollapseWhereTheyStandAndWallsLeaveRubbleOnce) {
    const Live& hall = LiveOf("HALL");
    // Taken before any damage, as the measure for the height and place of the ruin.
    const Bounds before = *ShownBounds(hall.go->Find("body"));
    const int standing = Town().counts.StatWallCells;

    SetHealth(hall.s.simIndex, 0.5f);
    SetHealth(LiveOf("GRANARY").s.simIndex, 0.3f);
    RunFor(0.3f);
    EXPECT_EQ(hall.state, DamageState::DAMAGED);

    SetHealth(hall.s.simIndex, 0);
    // Fells the first six wall cells that are not gates, with a pause after each. Each must leave
    // five stakes and no more, although the city keeps updating while the others fall: 6 * 5 = 30.
    int felled = 0;
    for (const WallCell& wall : Town().wallCells) {
        if (!wall.gate && felled < 6) {
            SetHealth(wall.simIndex, 0);
            ++felled;
            RunFor(0.25f);
        }
    }
    const Bounds after = *ShownBounds(hall.go->Find("body"));
    // The ruin has to end between 0.3 and 0.6 of the old height: clearly fallen, but not sunk into
    // the ground.
    EXPECT_LT(after.Max().y, 0.6f * before.Max().y);
    EXPECT_GT(after.Max().y, 0.3f * before.Max().y) << "it tilts about its own middle";
    EXPECT_NEAR(after.center.x, before.center.x, 0.2f);
    EXPECT_EQ(hall.go->GetInTree<Renderer>()->materials.size(), 1u) << "no shadow";
    EXPECT_GE(CountShown("~RUIN_beam"), 8);
    EXPECT_EQ(Town().counts.StatWallCells, standing - 6);
    EXPECT_EQ(CountShown("~RUBBLE_stake"), 6 * 5);

    LookAt(CellAt(hall.s.foot.Center()), 5);
    RunFrames(2);
    Photograph("city_ruins");
}

TEST_F(CityDamage, WhatStillStandsOfABrokenGateIsSeen) {
    // Searches from the back for a gate larger than one cell; width and height add up to 2 for a
    // single cell.
    const auto gate =
        std::ranges::find_if(Town().Sites | std::views::reverse, [](const Site& site) {
            return site.type == "GATE" && site.foot.width + site.foot.height > 2;
        });
    ASSERT_NE(gate, Town().Sites.rend());
    const int standing = Town().counts.StatWallCells;
    SetHealth(gate->simIndex, 0);
    RunFor(0.3f);
    EXPECT_FALSE(gate->go->ActiveSelf());
    // The broken gate gives up its one entry and gets one for each cell it covered. A gate of 2 by
    // 1 therefore raises the count by 2 - 1 = 1.
    EXPECT_EQ(Town().counts.StatWallCells, standing + gate->foot.width * gate->foot.height - 1);

    LookAt(CellAt(gate->foot.Center()), 3);
    RunFrames(2);
    Photograph("city_broken_gate");
}

using Burn = ZARN_BuildingBurn;

TEST_F(CityDamage, AFireGrowsWithTheDamageSpreadsIsHeardAndLeavesAsh) {
    const Live& hall = LiveOf("HALL");
    // The mine does not catch fire, so after both calls the hall is the only building lit, as the
    // loop below requires.
    Burn::IgniteAt2D(PointOf(LiveOf("GOLD_MINE")), 0.1f);
    Burn::IgniteAt2D(PointOf(hall), 0.1f);
    // The worse the damage, the more flames: one at full health, two at 0.45 and three at 0.2.
    for (const auto& [health, flames] : {std::pair{1.0f, 1}, {0.45f, 2}, {0.2f, 3}}) {
        ASSERT_EQ(Burn::LitCount(), 1);
        SetHealth(hall.s.simIndex, health);
        RunFor(0.3f);
        EXPECT_EQ(Burn::VisibleFires(hall.go), flames);
    }
    ASSERT_TRUE(RunUntil([] { return Burn::LitCount() > 1; }));

    Burn::IgniteAt2D(PointOf(hall), 7);
    for (const Live& live : Town().lives) {
        // Some entries have no building in the simulation and carry a negative index, which
        // SetHealth() could not look up.
        if (live.s.simIndex >= 0 && Burn::Of(live.go).lit) {
            // Spreads the damage over three steps by index. Index 4, for example, has remainder 1
            // and gets 0.1 + 0.2 = 0.3.
            SetHealth(live.s.simIndex, 0.1f + 0.2f * (live.s.simIndex % 3));
        }
    }
    RunFor(1);
    // Destroys the hall while it burns, which turns it to ash. The dousing below then puts out the
    // other fires but leaves this one counted.
    SetHealth(hall.s.simIndex, 0);
    RunFor(1);
    EXPECT_EQ(FireAudio::MaxVoices, 3);
    EXPECT_GT(FireAudio::BedVol, 0);
    LookAt(CellAt(hall.s.foot.Center()), 5);
    RunFrames(2);
    Photograph("city_in_flames");

    Burn::DouseAt2D(PointOf(hall), 50);
    EXPECT_EQ(Burn::LitCount(), 1) << "ash is not put out";
    EXPECT_TRUE(Burn::Ash(hall.go));
}

TEST_F(CityDamage, OnlyAFireHerosBuiltInSkillLightsABuilding) {
    auto state = std::make_shared<ZarnState>();
    state->heroElementName = "Hỏa";
    ZARN_SliceClient::state = state;
    Battle& battle = *ZARN_World3D::LiveSim();
    Data::Unit hero = Samples::Hero({});
    // Enough health to outlast the long fight, so that he lives to use his skill.
    hero.health = 1e6f;
    hero.zarnVisual = "VYP:a11:h11:w7";
    battle.AddUnit(hero, 1, 1, Raid().field.UnitCallbacks());

    // Advances the simulation and the picture by one frame each, for at most 1500 steps. The
    // condition is asked once more at the end, so running out of steps returns false unless it has
    // just come true.
    const auto fightUntil = [&](const std::function<bool()>& condition) {
        for (int step = 0; step < 1500 && !condition(); ++step) {
            battle.ExecuteFrame();
            RunFrames(1);
        }
        return condition();
    };
    // Walls are left out because the test needs a blow on a building that could burn; without one,
    // the count of 0 below would prove nothing.
    const auto houseIsHit = [&] {
        return std::ranges::any_of(battle._buildings, [](const Sim::Building& building) {
            return !building.IsWall() && building.health < building.building.health;
        });
    };
    ASSERT_TRUE(fightUntil(houseIsHit));
    EXPECT_EQ(Burn::LitCount(), 0) << "by a plain blow";
    // He is the only unit, so the front is the hero. Cutting the cooldown brings his skill on
    // soon.
    battle._units.front().unit.zarnSkillCooldown = 0.5f;
    EXPECT_TRUE(fightUntil([] { return Burn::LitCount() > 0; }));
}

TEST_F(CityDamage, RainPutsAFireOutAndItsSoundFades) {
    const Live& hall = LiveOf("HALL");
    Burn::IgniteAt2D(PointOf(hall), 0.1f);
    SetHealth(hall.s.simIndex, 0.1f);
    worldWeather.Raining = true;
    RunFor(1);
    EXPECT_EQ(FireAudio::Audible, 1);
    // The fire has to be out within 13 seconds, and its sound may linger for up to 2.5 more.
    ASSERT_TRUE(RunUntil([] { return Burn::LitCount() == 0; }, 13));
    EXPECT_TRUE(Node::FindActive("~W3D_steam"));
    EXPECT_TRUE(RunUntil([] { return FireAudio::Audible == 0; }, 2.5f));
    EXPECT_EQ(FireAudio::Phantom, 0);
    // The weather is global, so it is put back before the scorch marks are tested.
    worldWeather.Raining = false;

    // One mark more than the 40 that are kept; the count must stop there.
    for (int mark = 0; mark < 41; ++mark) {
        Burn::ScorchAt2D(PointOf(hall), 1);
    }
    EXPECT_TRUE(Burn::DebugState().ends_with("scorch 40 (song 40)"));
}

TEST_F(CityDamage, ATroopInAFireIsBurntOnlyNowAndThen) {
    const Handle<Node> troop = Node::Create("Troop");
    // The troop stands in the 2D world, while BurnTroops() is given the point of the same hall in
    // the 3D city. The two only meet if the positions are converted.
    troop->SetPosition(PointOf(LiveOf("HALL")));
    Stage::AddUnit({.id = 7, .node = troop});
    const Vec3 hall = Town().FootCenter(LiveOf("HALL"));
    const int before = Burn::Burns;
    // Two units to the side with a reach of one, so the troop is not touched.
    Burn::BurnTroops(hall + kRight * 2.0f, 1);
    EXPECT_EQ(Burn::Burns, before);
    // The calls come 0.8 seconds apart and two of the three count: the first burns, the second
    // comes too soon and the third burns again.
    for (int step = 0; step < 3; ++step) {
        Burn::BurnTroops(hall, 1);
        RunFor(0.8f);
    }
    EXPECT_EQ(Burn::Burns, before + 2);
}

}  // namespace
}  // namespace Orvessa::Keepwright
