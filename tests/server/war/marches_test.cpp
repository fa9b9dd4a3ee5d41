// How armies keep together, and who goes on fighting when its lord is in need.
#include <gtest/gtest.h>

#include "server/war/simulation/steps.hpp"
#include "server/war/simulation/war.hpp"
#include "tests/server/war/small_war.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

constexpr int kSwordsman = 0;
constexpr int kRider = 4;

// Raises six riders at three times their usual speed, so that it shows clearly whether they hold
// back for others. The figures are a copy, so the war's own table stays as it is.
int RaiseRiders(War& war, int lord, MpPoint at) {
    Figures figures = war.figures[kRider].at(1);
    figures.speed *= 3;
    return war.troops.Raise({.kind = kRider, .men = 6, .team = war.lords[lord].team, .lord = lord},
                            figures, at);
}

MpPoint PlaceOf(const War& war, int squad) {
    return war.troops.PlaceOf(war.troops.squads[squad]);
}

/// Two villages a side, each a hall with barracks, and nobody in them.
struct TwoASide {
    TwoASide() {
        // Villages 0 and 1 belong to team 0 and lie at x = 40, villages 2 and 3 to team 1 at x =
        // 120. The two of a side are 40 apart.
        land.Plots = {{40, 2, 20}, {40, 2, 60}, {120, 2, 20}, {120, 2, 60}};
        land.PlotTeam = {0, 0, 1, 1};
        std::vector<Data::Building> town = LoneHall();
        town.push_back(Samples::House(Data::BuildingID::barracks, 28, 20));
        setup = SmallWar(town, town);
        setup.rules.teamSize = 2;
        // Four lords need four musters, and each gets a copy of the first. Lords 0 and 1 are
        // allies, and lord 2 is the enemy that the tests below use. The setup is moved into the
        // war, so each war needs a new TwoASide.
        setup.musters.resize(4, setup.musters.front());
    }

    WarMap land = LevelLand();
    struct Setup setup;
};

// Brings the hall down in one blow, far above its 1000 health, struck in the name of the other
// team.
void Raze(War& war, int village) {
    Hurt(war, {.what = Target::What::House, .index = war.villages.all[village].hall}, 1e6f,
         {.team = 1 - war.villages.all[village].team});
}

TEST(WarMarches, WhoGoesToOnePlaceTogetherKeepsOnePace) {
    const WarMap land = LevelLand();
    const struct {
        const char* what;
        MpPoint start;
        MpPoint goal;
        bool together;
    } cases[] = {
        {"side by side", {12, 14}, {100, 20}, true},
        {"to another place", {12, 14}, {90, 75}, false},
        {"from elsewhere", {70, 10}, {100, 20}, false},
    };
    // The foot always goes to {100, 10}. A goal 10 beside it counts as the same place, but one at
    // {90, 75} does not, and riders who start 58 ahead are no company either. Riders on their own
    // leave the foot far behind, so 1.2 times its way tells the two cases apart.
    for (const auto& [what, start, goal, together] : cases) {
        War war(land, SmallWar(), 1);
        const int foot = RaiseSquad(war, 0, {12, 10});
        const int riders = RaiseRiders(war, 0, start);
        SendTo(war, foot, {100, 10});
        SendTo(war, riders, goal);
        Play(war, 6);
        const float walked = Distance(PlaceOf(war, foot), {12, 10});
        const float ridden = Distance(PlaceOf(war, riders), start);
        // Without this the comparison below would also hold if nobody had moved at all.
        EXPECT_GT(walked, 15) << what;
        EXPECT_EQ(ridden < 1.2f * walked, together) << what;
    }
}

TEST(WarMarches, AnArmyClosesItsGapsOnTheMarch) {
    const WarMap land = LevelLand();
    War war(land, SmallWar(), 1);
    const int front = RaiseSquad(war, 0, {40, 10});
    const int back = RaiseSquad(war, 0, {12, 10});
    SendTo(war, front, {150, 10});
    SendTo(war, back, {150, 14});
    Play(war, 18);
    // They start 28 apart, and the gap has to shrink to between 8 and 15 while both are still
    // marching.
    const float gap = PlaceOf(war, front).x - PlaceOf(war, back).x;
    EXPECT_LT(gap, 15);
    EXPECT_GT(gap, 8) << "they need not share one spot";
}

TEST(WarMarches, WhoHasPassedAFordWaitsForThoseBehind) {
    const WarMap land = LevelLand();
    constexpr MpPoint kFord{40, 10};
    War war(land, SmallWar(), 1);
    const int foot = RaiseSquad(war, 0, {12, 10});
    const int riders = RaiseRiders(war, 0, {33, 10});
    SendTo(war, foot, kFord);
    SendTo(war, riders, kFord);
    Play(war, 0.2);
    // The new order comes before the ford is reached, so the riders must remember whom they were
    // marching with.
    SendTo(war, riders, {150, 10});  // as a client does it, just before they are there
    Play(war, 6);
    // The riders started 21 ahead and may gain less than 5 in these six seconds. At their full
    // speed they would gain far more.
    EXPECT_LT(PlaceOf(war, riders).x - PlaceOf(war, foot).x, 26);
}

TEST(WarMarches, OnlyAnOrderToTurnAwayMakesHeedless) {
    const WarMap land = LevelLand();
    for (const bool goesOn : {true, false}) {
        War war(land, SmallWar(), 1);
        const int squad = RaiseSquad(war, 0, {50, 10});
        const int foes = RaiseSquad(war, 1, {76, 10});
        // Foes who do no damage leave the squad whole, so that only the order decides whether it
        // fights.
        war.troops.squads[foes].figures.damage = 0;
        SendTo(war, squad, {72, 10});
        Play(war, 3.9);
        SendTo(war, squad, goesOn ? MpPoint{130, 12} : MpPoint{20, 12});
        Play(war, 2.9);
        // foughtSeconds is the time since the squad last fought. After 2.9 seconds of play a value
        // below 2.9 means that it has fought since the second order, and a squad that turned away
        // at once has not.
        EXPECT_EQ(war.troops.squads[squad].foughtSeconds < 2.9, goesOn);
    }
}

TEST(WarMarches, WhoIsCalledBackFromAFightAtItsGoalRetreats) {
    const WarMap land = LevelLand();
    War war(land, SmallWar(), 1);
    const int squad = RaiseSquad(war, 0, {50, 10});
    // The foes stand 4 short of the goal, so the squad is fighting almost where it was sent. The
    // order back must still count as a retreat and not as a small correction.
    const int foes = RaiseSquad(war, 1, {68, 10});
    war.troops.squads[foes].figures.damage = 0;
    SendTo(war, squad, {72, 10});
    Play(war, 5);
    ASSERT_LT(war.troops.squads[squad].foughtSeconds, 2);
    const float before = PlaceOf(war, squad).x;
    SendTo(war, squad, {20, 10});
    Play(war, 2.5);
    EXPECT_LT(PlaceOf(war, squad).x, before - 4);
}

TEST(WarMarches, AnOrderIsNotForgottenForASiege) {
    const WarMap land = LevelLand();
    War war(land, SmallWar(), 1);
    const int squad = RaiseSquad(war, 0, {110, 40});
    ASSERT_TRUE(Order(war, 0, squad, {20, 10}));
    // Makes the squad look about for targets at once, with the enemy's hall close by and the march
    // only just ordered. The order has to win over what it sees.
    war.troops.squads[squad].lookIn = 0;
    war.ways.Ask({.walker = squad, .team = 0, .from = {110, 40}, .to = {20, 10}});
    Play(war, 12);
    EXPECT_LT(PlaceOf(war, squad).x, 100);
    // The hall still has its full 1000, so not a single blow was struck on the way out.
    EXPECT_EQ(war.villages.houses[war.villages.all[1].hall].health, 1000);
}

/// Whether everybody of the squad has his full health.
bool IsUnhurt(const War& war, int squad) {
    return war.troops.HealthOf(war.troops.squads[squad]) == 1;
}

TEST(WarMarches, TheGarrisonMeetsWhoeverStrikesTheHallFromBehindIt) {
    const WarMap land = LevelLand();
    for (const bool strikes : {true, false}) {
        War war(land, SmallWar(), 1);
        const MpPoint hall = war.villages.houses[war.villages.all[1].hall].At();
        // The guards stand on the far side of the hall from the foes, so they have to come round
        // it. They belong to a village and have no lord.
        const int guards = war.troops.Raise({.men = 6, .team = 1, .village = 1},
                                            war.figures[0].at(1), hall + MpPoint{4, 0});
        const int foes = RaiseSquad(war, 0, hall - MpPoint{4, 0});
        // Foes without damage do not harm the hall, and then the guards are to leave them alone.
        war.troops.squads[foes].figures.damage = strikes ? 1 : 0;
        Play(war, 8);
        EXPECT_EQ(IsUnhurt(war, foes), !strikes);
        // Takes the foes off the field without a fight, so that the guards have no reason left to
        // stay away from their post.
        for (const int slot : war.troops.squads[foes].men) {
            war.troops.soldiers[slot].health = 0;
        }
        Play(war, 15);
        EXPECT_LT(Distance(PlaceOf(war, guards), hall + MpPoint{4, 0}), 8) << "they return";
    }
}

TEST(WarMarches, ASquadAtRestHelpsThoseOfItsLordWhoFightNearby) {
    constexpr MpPoint kPost{38, 10};
    const WarMap land = LevelLand();
    const struct {
        const char* who;
        int kind = kSwordsman;
        int lord = 0;
        bool helps = false;
        bool stands = false;   // it was told to
        bool attacks = false;  // the others are on their way farther on
    } cases[] = {
        {.who = "a comrade", .helps = true},
        {.who = "who was told to stand there", .helps = true, .stands = true},
        {.who = "who was told to stand beside an attack", .stands = true, .attacks = true},
        {.who = "an engine", .kind = 12},
        {.who = "an ally's squad", .lord = 1},
    };
    // The idle squad rests at x = 38, 18 away from the comrades who fight at 56. Passing x = 50 is
    // taken as going to help. A squad that was told to stand helps comrades who are merely
    // fighting there, but not those who have an order that leads them farther on.
    for (const auto& [who, kind, lord, helps, stands, attacks] : cases) {
        TwoASide sides;
        War war(sides.land, std::move(sides.setup), 1);
        const int idle = war.troops.Raise({.kind = kind, .men = 6, .team = 0, .lord = lord},
                                          war.figures[kind].at(1), kPost);
        const int fighters = RaiseSquad(war, 0, {56, 10});
        const int foes = RaiseSquad(war, 2, {64, 10});
        for (const int squad : {fighters, foes}) {
            // Such weak blows keep both sides alive for the whole time, so the fight does not end
            // before the idle squad has decided.
            war.troops.squads[squad].figures.damage = 0.1f;
        }
        if (stands) {
            ASSERT_TRUE(Order(war, lord, idle, kPost, /*holds=*/true));
        }
        if (attacks) {
            ASSERT_TRUE(Order(war, 0, fighters, {110, 10}));
        }
        Play(war, 10);
        EXPECT_EQ(PlaceOf(war, idle).x > 50, helps) << who;
        // The post must stay where it was while the squad is away helping, as it is the place to
        // which it returns once the foes are gone.
        EXPECT_LT(Distance(war.troops.squads[idle].post, kPost), 2) << who;
        for (const int slot : war.troops.squads[foes].men) {
            war.troops.soldiers[slot].health = 0;
        }
        Play(war, 12);
        EXPECT_LT(Distance(PlaceOf(war, idle), kPost), 4) << who;
    }
}

TEST(WarMarches, AGeneralIsNotSafeInsideAHouse) {
    const WarMap land = LevelLand();
    War war(land, SmallWar(), 1);
    const MpPoint hall = war.villages.houses[war.villages.all[0].hall].At();
    // The enemy's general is put on the very spot of the hall. No enemy squad is raised, so the
    // wounds that are expected below come from the attack on him.
    General& general = war.lords[1].general;
    general.isDown = false;
    general.at = hall;
    RaiseSquad(war, 0, hall + MpPoint{8, 0});
    Play(war, 5);
    EXPECT_FALSE(war.wounds.empty());
}

TEST(WarMarches, ASquadThatIsCalledOutOfAFightStaysOut) {
    constexpr MpPoint kAway{40, 10};
    for (const bool holds : {true, false}) {
        TwoASide sides;
        War war(sides.land, std::move(sides.setup), 1);
        const int comrades = RaiseSquad(war, 0, {56, 10});
        const int weak = RaiseSquad(war, 0, {56, 14});
        const int foes = RaiseSquad(war, 2, {62, 12});
        for (const int squad : {comrades, weak, foes}) {
            war.troops.squads[squad].figures.damage = 0.1f;
        }
        Play(war, 5);
        // With the foes rooted to the spot, only the weak squad's own choice could bring it back
        // into the fight.
        war.troops.squads[foes].figures.speed = 0.01f;  // they do not follow it
        ASSERT_LT(war.troops.squads[weak].foughtSeconds, 2);
        ASSERT_TRUE(Order(war, 0, weak, kAway, holds));
        Play(war, 20);
        EXPECT_LT(war.troops.squads[comrades].foughtSeconds, 2);
        // The comrades still fight only 16 away, a distance at which a squad at rest would come to
        // help. Having been called out has to outweigh that, whether or not the order says to
        // hold.
        EXPECT_LT(Distance(PlaceOf(war, weak), kAway), 6);
    }
}

TEST(WarMarches, WhoeverIsCalledOutOfAFightTurnsRoundOnlyWhereHeIsToStand) {
    constexpr MpPoint kHome{20, 10};
    const WarMap land = LevelLand();
    War war(land, SmallWar(), 1);
    const int squad = RaiseSquad(war, 0, {100, 10});
    const int foes = RaiseSquad(war, 1, {106, 10});
    for (const int each : {squad, foes}) {
        war.troops.squads[each].figures.damage = 1;
    }
    Play(war, 5);
    ASSERT_LT(war.troops.squads[squad].foughtSeconds, 2);
    ASSERT_TRUE(Order(war, 0, squad, {50, 30}, /*holds=*/true));
    for (int second = 1; second < 17; ++second) {
        // The foes are sent after the squad anew each second, since its place is out of date as
        // soon as it moves on.
        SendTo(war, foes, PlaceOf(war, squad));
        Play(war, 1);
        // After as many seconds as have been played since the order, a larger foughtSeconds proves
        // that no blow was struck in all that time. The second order at 5 seconds must not start a
        // fight either, so the count simply runs on.
        EXPECT_GT(war.troops.squads[squad].foughtSeconds, second) << "they are pursued";
        if (second == 5) {
            ASSERT_TRUE(Order(war, 0, squad, kHome, /*holds=*/true));
        }
    }
    // The pursuers come to a stop 14 from his home. Having arrived, the squad is no longer leaving
    // and may turn on whoever comes so near.
    SendTo(war, foes, kHome + MpPoint{14, 0});
    Play(war, 8);
    EXPECT_LT(Distance(PlaceOf(war, squad), kHome), 8);
    Play(war, 7);
    EXPECT_LT(war.troops.squads[squad].foughtSeconds, 2) << "they come too near to his home";
}

TEST(WarMarches, WhoeverLeavesAFightIsPursuedForAShortWayOrByThoseWhoAreSentAfterHim) {
    constexpr MpPoint kHome{20, 10};
    const WarMap land = LevelLand();
    for (const bool isHunted : {false, true}) {
        War war(land, SmallWar(), 1);
        const int squad = RaiseSquad(war, 0, {100, 10});
        const int foes = RaiseSquad(war, 1, {104, 10});
        for (const int each : {squad, foes}) {
            war.troops.squads[each].figures.damage = 0.1f;
        }
        Play(war, 4);
        ASSERT_TRUE(Order(war, 0, squad, kHome, /*holds=*/true));
        Play(war, 3);
        // hitSeconds is the time since the squad was last hit. Three seconds after the order a
        // value below 1.5 means that the foes still strike at those who leave.
        EXPECT_LT(war.troops.squads[squad].hitSeconds, 1.5) << "it costs something";
        Play(war, 5);
        if (isHunted) {
            war.troops.squads[foes].figures.speed *= 3;
            // The goal lies 12 beyond the squad on its way home, so that the faster foes run into
            // it although it keeps moving.
            SendTo(war, foes, PlaceOf(war, squad) - MpPoint{12, 0});
        }
        Play(war, 6);
        // Eleven seconds have passed since the last check. Foes without an order have long given
        // up by then, while the hunters have struck within the last five.
        EXPECT_EQ(war.troops.squads[squad].hitSeconds < 5, isHunted);
    }
}

TEST(WarMarches, WhoeverShootsAtThoseWhoLeaveNeedsNoHelp) {
    const WarMap land = LevelLand();
    War war(land, SmallWar(), 1);
    const int squad = RaiseSquad(war, 0, {96, 10});
    const int shooters = RaiseSquad(war, 1, {104, 10});
    // With a range of 20 they hit the leaving squad without following it.
    war.troops.squads[shooters].figures.range = 20;
    for (const int each : {squad, shooters}) {
        war.troops.squads[each].figures.damage = 0.1f;
    }
    Play(war, 1);
    ASSERT_TRUE(Order(war, 0, squad, {20, 10}, /*holds=*/true));
    Play(war, 3);
    const int mates = RaiseSquad(war, 1, {112, 10});
    Play(war, 4);
    // The mates are raised 8 behind the shooters at x = 112. If they took the shooting for a fight
    // in need of help, they would move forward past 108.
    EXPECT_GT(PlaceOf(war, mates).x, 108);
}

TEST(WarMarches, WhoeverIsSentAtTheEnemyOrThroughHimFightsOn) {
    const struct {
        const char* where;
        MpPoint from;
        MpPoint to;
    } cases[] = {{.where = "through him", .from = {60, 10}, .to = {92, 10}},
                 {.where = "beside him", .from = {60, 10}, .to = {74, 19}},
                 {.where = "out of the own village", .from = {30, 50}, .to = {78, 50}}};
    const WarMap land = LevelLand();
    for (const auto& [where, from, to] : cases) {
        for (const bool holds : {true, false}) {
            War war(land, SmallWar(), 1);
            const int squad = RaiseSquad(war, 0, from);
            const int foes = RaiseSquad(war, 1, from + MpPoint{6, 0});
            for (const int each : {squad, foes}) {
                war.troops.squads[each].figures.damage = 0.1f;
            }
            Play(war, 4);
            ASSERT_TRUE(Order(war, 0, squad, to, holds));
            Play(war, 2.9);
            // 2.9 seconds after the order a value below 2 means a blow at least 0.9 seconds into
            // it, so the squad did not just finish an earlier stroke. The foes stand 6 ahead of
            // it, and none of the three goals leads away from them.
            EXPECT_LT(war.troops.squads[squad].foughtSeconds, 2) << where;
        }
    }
}

TEST(WarMarches, WhoeverWasToLeaveFightsAgainWhenHeIsSentToAttack) {
    const WarMap land = LevelLand();
    War war(land, SmallWar(), 1);
    const int squad = RaiseSquad(war, 0, {60, 10});
    // The list is evaluated from left to right, so the near foe is raised before the one at {56,
    // 38}. Their numbers are needed only here.
    for (const int each : {squad, RaiseSquad(war, 1, {66, 10}), RaiseSquad(war, 1, {56, 38})}) {
        war.troops.squads[each].figures.damage = 0.1f;
    }
    Play(war, 4);
    // The first order leads away from the near foe and makes the squad leave. The second, 1.5
    // seconds later, leads past the other foe at {56, 38}, and the squad must not go on ignoring
    // enemies because of the first.
    ASSERT_TRUE(Order(war, 0, squad, {58, 18}, /*holds=*/true));
    Play(war, 1.5);
    ASSERT_TRUE(Order(war, 0, squad, {56, 44}));
    Play(war, 12);
    EXPECT_LT(war.troops.squads[squad].foughtSeconds, 2);
}

TEST(WarMarches, WhoeverIsToldToStandSomewhereIsNotLuredAway) {
    constexpr MpPoint kPost{60, 10};
    const WarMap land = LevelLand();
    for (const bool holds : {true, false}) {
        War war(land, SmallWar(), 1);
        const int squad = RaiseSquad(war, 0, {50, 10});
        ASSERT_TRUE(Order(war, 0, squad, kPost, holds));
        Play(war, 5);
        const int bait = RaiseSquad(war, 1, kPost + MpPoint{8, 0});
        war.troops.squads[bait].figures.damage = 0;
        for (const int slot : war.troops.squads[bait].men) {
            // The bait must not die, or the squad would stay for want of an enemy and not because
            // it was told to.
            war.troops.soldiers[slot].health = 1e6f;
        }
        Play(war, 3);
        EXPECT_LT(war.troops.squads[squad].foughtSeconds, 2) << "it came too near";
        SendTo(war, bait, {150, 10});
        Play(war, 12);
        // The bait is sent 90 past the post. A squad that holds has to be back within 5 of it, and
        // one that does not is still after the bait.
        EXPECT_EQ(Distance(PlaceOf(war, squad), kPost) < 5, holds);
    }
}

TEST(WarMarches, AnArmyThatIsCalledBackFromAVillageAttacksItOnlyWhenItIsToldTo) {
    constexpr MpPoint kBeforeIt{95, 40};  // 22 m from the hall
    const WarMap land = LevelLand();
    for (const bool holds : {true, false}) {
        War war(land, SmallWar(), 1);
        const House& hall = war.villages.houses[war.villages.all[1].hall];
        const int front = RaiseSquad(war, 0, hall.At() - MpPoint{4, 0});
        const int behind = RaiseSquad(war, 0, hall.At() - MpPoint{20, 0});
        // Keeps the second squad from looking about, so that it stands near the village without
        // taking part. Both squads, the one that strikes and the one that does not, are then
        // called back alike.
        war.troops.squads[behind].lookIn = 1e9f;  // it has yet to join the siege
        for (const int squad : {front, behind}) {
            war.troops.squads[squad].figures.damage = 0.1f;
        }
        Play(war, 4);
        ASSERT_LT(hall.health, hall.maxHealth);
        for (const int squad : {front, behind}) {
            ASSERT_TRUE(Order(war, 0, squad, kBeforeIt, holds));
            // Both look about right after the order, which is when they would be most likely to
            // turn back to the hall.
            war.troops.squads[squad].lookIn = 0;
        }
        Play(war, 5);
        // The hall is a reference and goes on changing, so its health is copied here. The five
        // seconds before that leave time for blows already under way.
        const float health = hall.health;
        Play(war, 15);
        EXPECT_EQ(hall.health == health, holds);
        if (holds) {
            const int foes = RaiseSquad(war, 1, kBeforeIt + MpPoint{12, 0});
            war.troops.squads[foes].figures.speed = 0.01f;
            // Holding off from the village does not mean standing idle: foes 12 away are still
            // attacked and beaten, and afterwards the squad goes back to its place.
            war.troops.squads[front].figures.damage = 100;
            Play(war, 12);
            EXPECT_TRUE(war.troops.squads[foes].men.empty());
            EXPECT_LT(Distance(PlaceOf(war, front), kBeforeIt), 4) << "it returns";
        }
        // The same place without holding is an order to attack, so the squad that stayed away
        // until now must damage the hall.
        ASSERT_TRUE(Order(war, 0, behind, kBeforeIt));
        Play(war, 15);
        EXPECT_LT(hall.health, health);
    }
}

TEST(WarMarches, AnArmyThatIsCalledBackOnItsWayToASiegeStaysAwayToo) {
    constexpr MpPoint kBeforeIt{95, 40};
    const struct {
        const char* when;
        double later = 0;
        bool alone = false;
    } cases[] = {{.when = "with the besiegers"},
                 {.when = "after them", .later = 4},
                 {.when = "after they have fallen", .later = 4, .alone = true}};
    const WarMap land = LevelLand();
    for (const auto& [when, later, alone] : cases) {
        War war(land, SmallWar(), 1);
        const House& hall = war.villages.houses[war.villages.all[1].hall];
        const int front = RaiseSquad(war, 0, hall.At() - MpPoint{4, 0});
        const int onItsWay = RaiseSquad(war, 0, {55, 40});
        war.troops.squads[front].figures.damage = 0.1f;
        ASSERT_TRUE(Order(war, 0, onItsWay, hall.At()));
        Play(war, 3);
        ASSERT_LT(hall.health, hall.maxHealth);
        ASSERT_TRUE(Order(war, 0, front, kBeforeIt, /*holds=*/true));
        for (const int slot : war.troops.squads[front].men) {
            // The besiegers either drop out of the war or stay in it, so the last case has nobody
            // left at the village whom the others could be seen to join.
            war.troops.soldiers[slot].health = alone ? 0.0f : 100.0f;
        }
        Play(war, later);
        ASSERT_TRUE(Order(war, 0, onItsWay, kBeforeIt, /*holds=*/true));
        // Measured after both orders. The hall must then stay exactly as it is for 30 seconds,
        // which also covers the arrival of the squad from x = 55.
        const float health = hall.health;
        Play(war, 30);
        EXPECT_LT(Distance(PlaceOf(war, onItsWay), kBeforeIt), 4) << when;
        EXPECT_EQ(hall.health, health) << when;
    }
}

TEST(WarMarches, AnArmyThatIsCalledBackDoesNotTurnToTheNextVillage) {
    // This place lies between the two enemy villages, so a squad that merely forgot the first hall
    // would find the second one near.
    constexpr MpPoint kBeforeBoth{98, 40};
    TwoASide sides;
    War war(sides.land, std::move(sides.setup), 1);
    const auto hallOf = [&](int village) -> const House& {
        return war.villages.houses[war.villages.all[village].hall];
    };
    const int squad = RaiseSquad(war, 0, hallOf(2).At() - MpPoint{4, 0});
    war.troops.squads[squad].figures.damage = 0.1f;
    Play(war, 4);
    ASSERT_LT(hallOf(2).health, hallOf(2).maxHealth);
    ASSERT_TRUE(Order(war, 0, squad, kBeforeBoth, /*holds=*/true));
    Play(war, 25);
    EXPECT_LT(Distance(PlaceOf(war, squad), kBeforeBoth), 4);
    // Holding does not forbid an attack when the goal is the hall itself.
    ASSERT_TRUE(Order(war, 0, squad, hallOf(3).At()));
    Play(war, 25);
    EXPECT_LT(hallOf(3).health, hallOf(3).maxHealth) << "it was told to";
}

TEST(WarMarches, WhoeverIsSentAfterBesiegersOrOnToTheNextVillageAttacks) {
    const struct {
        const char* who;
        bool isNew = false;
        int village = 0;
    } cases[] = {{.who = "new troops, to the siege", .isNew = true, .village = 2},
                 {.who = "new troops, to another village", .isNew = true, .village = 3},
                 {.who = "the besiegers, to another village", .village = 3}};
    for (const auto& [who, isNew, village] : cases) {
        TwoASide sides;
        // The enemy's villages now lie 80 apart at x = 60 and x = 140, so that being sent to the
        // other one is a real march.
        sides.land.Plots = {{20, 2, 20}, {20, 2, 60}, {60, 2, 40}, {140, 2, 40}};
        War war(sides.land, std::move(sides.setup), 1);
        const auto hallOf = [&](int number) -> const House& {
            return war.villages.houses[war.villages.all[number].hall];
        };
        const int besiegers = RaiseSquad(war, 0, hallOf(2).At() - MpPoint{4, 0});
        const int troops = RaiseSquad(war, 0, {95, 10});
        for (const float z : {14.0f, 18.0f}) {  // others rest farther back, and keep nobody there
            ASSERT_TRUE(Order(war, 0, RaiseSquad(war, 0, {108, z}), {108, z}, /*holds=*/true));
        }
        war.troops.squads[besiegers].figures.damage = 0.1f;
        Play(war, 4);
        const int sent = isNew ? troops : besiegers;
        // The goal is 22 short of the hall and the order says to hold. For the besiegers of that
        // same village this would be a call back, but for new troops, or for besiegers of another
        // village, it is an attack.
        const MpPoint before = hallOf(village).At() - MpPoint{0, 22};
        ASSERT_TRUE(Order(war, 0, sent, before, /*holds=*/true));
        Play(war, 45);
        // Besieging alone could be a leftover of the old siege, so the squad must also be near the
        // hall to which it was sent.
        EXPECT_NE(war.troops.squads[sent].siege, Ground::kNobody) << who;
        EXPECT_LT(Distance(PlaceOf(war, sent), hallOf(village).At()), 15) << who;
    }
}

TEST(WarMarches, WhoeverWasCalledBackStaysAwayThoughHeIsMovedWhileOthersFightElsewhere) {
    TwoASide sides;
    sides.land.Plots = {{20, 2, 20}, {20, 2, 60}, {60, 2, 40}, {140, 2, 40}};
    War war(sides.land, std::move(sides.setup), 1);
    const House& hall = war.villages.houses[war.villages.all[2].hall];
    const MpPoint before = hall.At() - MpPoint{0, 24};
    const int squad = RaiseSquad(war, 0, hall.At() - MpPoint{0, 4});
    Play(war, 4);
    ASSERT_LT(hall.health, hall.maxHealth);
    ASSERT_TRUE(Order(war, 0, squad, before, /*holds=*/true));
    Play(war, 30);
    const float health = hall.health;
    for (const int lord : {0, 2}) {
        // An ally and an enemy fight 3 apart, far from the hall at x = 60. Their low speed and
        // damage keep that fight going where it is.
        const int others = RaiseSquad(war, lord, {lord == 0 ? 108.0f : 111.0f, 40});
        war.troops.squads[others].figures.damage = 0.1f;
        war.troops.squads[others].figures.speed = 0.01f;
    }
    Play(war, 4);
    // A shift of 5 along the front is no new attack. The fight elsewhere must not make it look
    // like one.
    ASSERT_TRUE(Order(war, 0, squad, before + MpPoint{5, 0}, /*holds=*/true));
    Play(war, 30);
    EXPECT_EQ(hall.health, health);
}

TEST(WarMarches, AnArmyThatIsMovedUpInAFightBeforeAVillageAttacksAfterwards) {
    // Both villages have the same x, so for village 2 the front moves up from 22 to 16 before the
    // hall, while the rear goes back from 22 to 28. Orders given in the midst of a fight must
    // still count as an advance for both.
    for (const int village : {2, 3}) {  // the one before which it fights, and the next
        TwoASide sides;
        War war(sides.land, std::move(sides.setup), 1);
        const auto hallOf = [&](int number) -> const House& {
            return war.villages.houses[war.villages.all[number].hall];
        };
        const MpPoint fight = hallOf(2).At() - MpPoint{22, 0};
        const MpPoint goal = hallOf(village).At() - MpPoint{16, 0};
        const int front = RaiseSquad(war, 0, fight);
        const int rear = RaiseSquad(war, 0, fight);
        const int foes = RaiseSquad(war, 2, fight + MpPoint{3, 0});
        war.troops.squads[foes].figures.damage = 0.1f;
        war.troops.squads[foes].figures.speed = 0.01f;
        Play(war, 2);
        ASSERT_LT(war.troops.squads[front].foughtSeconds, 2);
        ASSERT_TRUE(Order(war, 0, rear, goal - MpPoint{12, 0}, /*holds=*/true));
        ASSERT_TRUE(Order(war, 0, front, goal, /*holds=*/true));
        // Ends the fight at once, so that what the squads do next comes from their orders alone.
        for (const int slot : war.troops.squads[foes].men) {
            war.troops.soldiers[slot].health = 0;
        }
        Play(war, 25);
        for (const int squad : {front, rear}) {
            EXPECT_LT(Distance(PlaceOf(war, squad), hallOf(village).At()), 12)
                << village << (squad == front ? ": front" : ": rear");
        }
    }
}

TEST(WarMarches, OneSquadIsCalledBackWithoutTheOthers) {
    constexpr MpPoint kBeforeIt{95, 40};
    const WarMap land = LevelLand();
    War war(land, SmallWar(), 1);
    const House& hall = war.villages.houses[war.villages.all[1].hall];
    const int hurt = RaiseSquad(war, 0, {50, 40});
    const int others = RaiseSquad(war, 0, {50, 44});
    // The first goal is 5 nearer to the hall than the second. Both orders come while the squads
    // are still marching, so the shorter one only corrects the goal and the siege takes place all
    // the same.
    for (const float corrected : {5.0f, 0.0f}) {  // on their way, they are sent less far
        for (const int squad : {hurt, others}) {
            war.troops.squads[squad].figures.damage = 0.1f;
            ASSERT_TRUE(Order(war, 0, squad, kBeforeIt + MpPoint{corrected, 0}, /*holds=*/true));
        }
        Play(war, 4);
    }
    Play(war, 30);
    ASSERT_LT(hall.health, hall.maxHealth);
    // The very place that meant an attack on the march means a retreat now that the squad is at
    // the siege. It applies to this squad only.
    ASSERT_TRUE(Order(war, 0, hurt, kBeforeIt, /*holds=*/true));
    Play(war, 30);
    EXPECT_LT(Distance(PlaceOf(war, hurt), kBeforeIt), 4);
    EXPECT_LT(war.troops.squads[others].foughtSeconds, 2) << "they go on";
    // The first goal takes the squad far enough away to end its retreat. The second is the same
    // place again, and coming from afar it means an attack once more.
    for (const MpPoint goal : {MpPoint{50, 40}, kBeforeIt}) {
        ASSERT_TRUE(Order(war, 0, hurt, goal, /*holds=*/true));
        Play(war, 40);
    }
    EXPECT_LT(war.troops.squads[hurt].foughtSeconds, 2) << "it was sent away, and is back";
}

TEST(WarMarches, WhoeverIsSentToThoseWhoWereCalledBackStaysWithThem) {
    constexpr MpPoint kBeforeIt{95, 40};
    const WarMap land = LevelLand();
    War war(land, SmallWar(), 1);
    const House& hall = war.villages.houses[war.villages.all[1].hall];
    const int front = RaiseSquad(war, 0, hall.At() - MpPoint{4, 0});
    const int fromHome = RaiseSquad(war, 0, {40, 40});
    war.troops.squads[front].figures.damage = 0.1f;
    Play(war, 4);
    for (const int squad : {front, fromHome}) {
        // Sent to this place on its own, the squad from home would attack. Here it is sent
        // together with the one that is called back, and so it has to stop there with it.
        ASSERT_TRUE(Order(war, 0, squad, kBeforeIt, /*holds=*/true));
    }
    Play(war, 5);
    // The copy is taken after five seconds, when the last blows have fallen, and must hold for
    // another 40.
    const float health = hall.health;
    Play(war, 40);
    EXPECT_LT(Distance(PlaceOf(war, fromHome), kBeforeIt), 4);
    EXPECT_EQ(hall.health, health);
}

TEST(WarMarches, ARetreatThatIsHaltedIsNoAttackAndKeepsNobodyOutOfTheSiege) {
    constexpr MpPoint kBeforeIt{95, 40};
    const WarMap land = LevelLand();
    War war(land, SmallWar(), 1);
    const House& hall = war.villages.houses[war.villages.all[1].hall];
    const int hurt = RaiseSquad(war, 0, hall.At() - MpPoint{4, 0});
    const int others = RaiseSquad(war, 0, hall.At() - MpPoint{0, 4});
    for (const int squad : {hurt, others}) {
        war.troops.squads[squad].figures.damage = 0.1f;
    }
    Play(war, 4);
    // The way home comes first, so the next order reaches a squad that is already leaving.
    // Stopping it at {95, 40} must not be read as a new march on the village.
    ASSERT_TRUE(Order(war, 0, hurt, {20, 40}, /*holds=*/true));
    Play(war, 6);
    ASSERT_TRUE(Order(war, 0, hurt, kBeforeIt, /*holds=*/true));
    Play(war, 20);
    EXPECT_LT(Distance(PlaceOf(war, hurt), kBeforeIt), 4);
    const int fresh = RaiseSquad(war, 0, {50, 40});
    // The new squad is sent to within 6 of the one that rests, but the others are still besieging
    // the hall. It has to join them and not the one that was called back.
    ASSERT_TRUE(Order(war, 0, fresh, kBeforeIt + MpPoint{0, 6}, /*holds=*/true));
    Play(war, 30);
    EXPECT_LT(Distance(PlaceOf(war, fresh), hall.At()), 8);
    EXPECT_LT(Distance(PlaceOf(war, hurt), kBeforeIt), 4);
}

TEST(WarMarches, ASiegeEndsAtOnceForWhoeverIsCalledAway) {
    const WarMap land = LevelLand();
    War war(land, SmallWar(), 1);
    const MpPoint hall = war.villages.houses[war.villages.all[1].hall].At();
    const int squad = RaiseSquad(war, 0, hall - MpPoint{12, 0});
    SendTo(war, squad, hall);
    // Waits until the squad besieges and has struck within the last second, so that the order
    // falls into the middle of the siege. Steps of 0.1 keep that moment exact.
    while (war.troops.squads[squad].siege == Ground::kNobody ||
           war.troops.squads[squad].foughtSeconds > 1) {
        Play(war, 0.1);
        // Ends the test if the siege never begins, as the loop would otherwise run for ever.
        ASSERT_LT(war.seconds, 30);
    }
    Order(war, 0, squad, hall + MpPoint{30, 0});  // past the hall
    Play(war, 3);
    // After three seconds a value above 2.5 allows a last blow no later than half a second after
    // the order, though the way leads past the hall.
    EXPECT_GT(war.troops.squads[squad].foughtSeconds, 2.5f);
}

TEST(WarMarches, NeighboursComeToAPersonsVillage) {
    const struct {
        const char* whose;
        bool isBot = false;
        bool isAwaited = false;
        double within = 50;
        bool help = false;
    } cases[] = {
        {.whose = "a person's", .help = true},
        {.whose = "that of one who is away for a moment",
         .isBot = true,
         .isAwaited = true,
         .help = true},
        {.whose = "the computer's", .isBot = true},
        {.whose = "too far away", .within = 30},
    };
    for (const auto& [whose, isBot, isAwaited, within, help] : cases) {
        TwoASide sides;
        // The two villages of the side lie 40 apart, so help within 50 reaches the neighbour and
        // help within 30 does not.
        sides.setup.rules.bots = {.squadsToMarch = 9,
                                  .thinkSeconds = 1,
                                  .guardSeconds = 60,
                                  .defendWithin = 30,
                                  .helpWithin = within};
        War war(sides.land, std::move(sides.setup), 1);
        const Village& village = war.villages.all[0];
        war.lords[0].isBot = isBot;
        // The enemy lord is no bot here, so the computer does not order his squad away and the
        // village stays under attack.
        war.lords[2].isBot = false;
        // A bot that stands in for an absent person is marked by a time still to come, and his
        // village is to be treated like a person's.
        war.lords[0].awaitedUntil = isAwaited ? 1e9 : 0;
        const int neighbours = RaiseSquad(war, 1, war.villages.all[1].gate);
        const int foes = RaiseSquad(war, 2, village.centre + MpPoint{6, 0});
        war.troops.squads[foes].figures.damage = 0.1f;
        while (war.seconds < 8) {
            Advance(war);
        }
        // The post is set to the very centre of the village when help is sent, so an exact
        // comparison is enough, wherever the squad has got to.
        EXPECT_EQ(war.troops.squads[neighbours].post == village.centre, help) << whose;
    }
}

TEST(WarMarches, TheFallenFindAHomeWithTheirNeighbours) {
    TwoASide sides;
    War war(sides.land, std::move(sides.setup), 1);
    const MpPoint neighbour = war.villages.all[1].gate;
    EXPECT_EQ(HomeOf(war, 0), 0);
    Raze(war, 0);
    // With his own village fallen, lord 0 is at home in that of his ally. What he buys must then
    // appear at the ally's gate.
    EXPECT_EQ(HomeOf(war, 0), 1);
    ASSERT_TRUE(Buy(war, 0, kSwordsman));
    // The squad that was raised last stands at the end of the living ones.
    EXPECT_LT(Distance(PlaceOf(war, war.troops.living.back()), neighbour), 3);
}

TEST(WarMarches, AnArmyThatCannotGrowAttacksAllTheSame) {
    const WarMap land = LevelLand();
    struct Setup setup = SmallWar();  // no village trains anybody
    // The bot would like six squads before it marches but has only three and cannot get more.
    // Waiting for the number would keep it at home for the whole war.
    setup.rules.bots = {.squadsToMarch = 6, .squads = 7, .thinkSeconds = 1, .guardSeconds = 5};
    War war(land, std::move(setup), 1);
    for (int squad = 0; squad < 3; ++squad) {
        RaiseSquad(war, 0, war.villages.all[0].gate);
    }
    // The limit of 200 seconds ends the loop even if nobody ever attacks, and the checks below
    // then fail.
    while (!war.result && war.seconds < 200) {
        Advance(war);
    }
    EXPECT_TRUE(war.villages.all[1].fallen);
    EXPECT_GT(war.lords[0].deeds.houses, 0);
}

TEST(WarMarches, DeedsAreCountedForWhoeverStrikesTheLastBlow) {
    const WarMap land = LevelLand();
    War war(land, SmallWar(), 1);
    const int squad = RaiseSquad(war, 1, {80, 10});
    const Target man = SoldierAt(war, war.troops.squads[squad].men.front());
    for (int blow = 0; blow < 3; ++blow) {  // the last falls on a dead man
        // Two blows of 60 kill the man. The third must not count him again, neither as felled for
        // lord 0 nor as lost for lord 1.
        Hurt(war, man, 60, {.team = 0, .lord = 0});
    }
    Hurt(war, {.what = Target::What::House, .index = war.villages.all[1].hall}, 1e6f,
         {.team = 0, .lord = 0});
    EXPECT_EQ(war.lords[0].deeds.felled, 1);
    EXPECT_EQ(war.lords[0].deeds.houses, 1);
    EXPECT_EQ(war.lords[1].deeds.lost, 1);
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server::Kharu
