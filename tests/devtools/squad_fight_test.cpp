/*
 * Runs the squads of the war prototype on a grown map, without a scene, by stepping the fight in
 * slices of 0.05 seconds. The tests place squads, let time pass, and read who fights whom, who has
 * fallen and what the player has selected. Team 1 is the enemy here; the player's own squads come
 * from AddMine or, through KharuArmy, from a list of units.
 */
#include "devtools/war_prototype/squad_fight.hpp"

#include <gtest/gtest.h>

#include "devtools/war_prototype/kharu_controls.hpp"

namespace Orvessa::Keepwright {
namespace {

class SquadFightTest : public testing::Test {
protected:
    /// Stands on the map until it is told otherwise.
    Squad& Place(int team, Vec3 at) {
        // Tests hold on to these references while they place more squads, so fight.squads must not
        // move its elements when it grows.
        Squad& squad = fight.squads.emplace_back(Squad{.team = team});
        squad.Stats();
        squad.a = squad.b = squad.at = at;
        return squad;
    }

    void RunFor(float seconds) {
        constexpr float kFrame = 0.05f;
        for (float time = 0; time < seconds; time += kFrame) {
            fight.Step(kFrame);
        }
    }

    Vec3 PointNear(float x) const { return {x, field.terrain.HeightAt(x, 100), 100}; }

    // Must be declared before the fight, which is built from it.
    const WarField field = WarField::Grow(kPlayedWarMap);
    SquadFight fight{field};
};

TEST_F(SquadFightTest, EnemiesInReachFightUntilOneFallsAndComesBack) {
    Squad& strong = Place(0, PointNear(100));
    Squad& weak = Place(1, PointNear(105));
    Squad& far = Place(1, PointNear(140));
    weak.count = 1;
    // The health depends on the count, so it is worked out again after the change.
    weak.Stats();
    fight.Step(0.05f);
    EXPECT_EQ(strong.foe, &weak);
    EXPECT_EQ(weak.foe, &strong);
    EXPECT_EQ(far.foe, nullptr);

    // At that rate the squad falls after about 1.9 seconds, and at 3 it has not yet come back.
    RunFor(3);  // 100 points of health, at 54 a second
    EXPECT_TRUE(weak.dead);
    EXPECT_EQ(weak.Alive(), 0);
    EXPECT_EQ(strong.foe, nullptr);
    RunFor(20);
    EXPECT_FALSE(weak.dead);
    EXPECT_EQ(weak.hp, weak.maxHp);
}

TEST_F(SquadFightTest, ThePlayersSquadsAreFewAndFallForGood) {
    for (int i = 0; i < SquadFight::MAX_MINE; ++i) {
        ASSERT_TRUE(fight.AddMine({.count = 1}));
    }
    EXPECT_FALSE(fight.AddMine({.count = 1}));

    fight.sel = fight.mine.front();
    Squad& own = *fight.sel;
    Place(1, own.at);
    own.hp = 0.5f;
    // Half a point of health still counts as one living soldier.
    EXPECT_EQ(own.Alive(), 1);
    RunFor(1);
    EXPECT_TRUE(own.dead);
    EXPECT_NE(fight.sel, &own);
    // Longer than the 20 seconds after which a fallen enemy is back in the test above.
    RunFor(25);
    EXPECT_TRUE(own.dead);
}

TEST_F(SquadFightTest, TroopsForWhomThereIsNoSquadTakeTheirPlacesToo) {
    std::vector<Data::Unit> units(SquadFight::MAX_MINE + 1);
    for (int i = 0; i < Count(units); ++i) {
        units[i].id = static_cast<Data::UnitID>(i);
        units[i].hosing = 2;
        units[i].ready = true;
    }
    KharuArmy army(fight);
    // Nine units of 2 places each make 18 of 19, which fits a MAX_MINE of 8: the ninth gets no
    // squad but uses its places. One more would need 20, so the purchase is refused.
    army.Gather(units, 19);
    EXPECT_EQ(Count(fight.mine), SquadFight::MAX_MINE);
    EXPECT_EQ(army.Used(), 18);
    army.BuyOne(units[0].id);
    EXPECT_EQ(army.Used(), 18) << "there is no room for two more";
}

TEST_F(SquadFightTest, ATapOnAnEnemySendsTheSelectedSquadAfterIt) {
    Squad& enemy = Place(1, PointNear(200));
    EXPECT_FALSE(fight.TapEnemy(enemy.at)) << "nobody is selected";
    fight.sel = fight.AddMine({.count = 6});
    EXPECT_FALSE(fight.TapEnemy(PointNear(210)));
    // The tap need not be exact: 3 away from the enemy is a hit, and 10 away is a miss.
    ASSERT_TRUE(fight.TapEnemy(PointNear(203)));
    EXPECT_EQ(fight.sel->b, enemy.at);
}

TEST_F(SquadFightTest, AStagedFightBeginsWhenTheEnemyHasCome) {
    Squad& enemy = Place(1, PointNear(300));
    Place(0, PointNear(305));
    // Lets the enemy and the ally 5 away from it start a fight of their own, which the staged one
    // must not be mistaken for.
    RunFor(1);
    fight.sel = fight.AddMine({.count = 6});
    fight.StageFight();
    RunFor(5);
    EXPECT_FALSE(fight.HasStagedFight()) << "what it fought before does not count";
    RunFor(5);
    EXPECT_TRUE(fight.HasStagedFight());
    EXPECT_EQ(enemy.foe, fight.sel);

    fight.StageFight();
    // This time an ally stands next to the enemy as it sets out, and their fight counts although
    // the selected squad is not in it.
    Place(0, enemy.at + Vec3(5, 0, 0));
    RunFor(1);
    EXPECT_TRUE(fight.HasStagedFight()) << "an ally met it where it set out";
}

}  // namespace
}  // namespace Orvessa::Keepwright
