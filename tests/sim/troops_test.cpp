/*
 * Plays small battles frame by frame and checks how troops walk, choose targets, break walls, heal
 * and use their traits. The helpers build a town with the house first, so that target 0 is the
 * house and a higher index is a wall or another building. Units that enter in the same frame are
 * numbered from the last added to the first, after those already there; several cases rely on this
 * when they name a unit by index. A unit is on the grid only once a frame has run.
 */
#include <gtest/gtest.h>

#include "sim/damage/traits.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Keepwright::Samples {
namespace {

using enum Data::BuildingID;
using Data::UnitID;

/// A house at (20, 20) behind a wall at x = 15 that reaches `reach` cells up and down from y = 20.
std::unique_ptr<Battle> BehindAWall(int reach) {
    std::vector<Data::Building> town = {House(barracks, 20, 20, 2)};
    // A reach of 5 gives eleven walls, from y = 15 to 25. Both ends are open, so there is always a
    // way round.
    for (int y = 20 - reach; y <= 20 + reach; ++y) {
        town.push_back(Wall(15, y));
    }
    return StartBattle(town);
}

std::unique_ptr<Battle> InsideARing() {
    std::vector<Data::Building> town = WallRing(17, 24);
    // The house is put in front of the walls so that it is building 0 here as well.
    town.insert(town.begin(), House(barracks, 20, 20, 2));
    return StartBattle(town);
}

TEST(Troops, WalkUpHitOnArrivalAndThenOnceAnInterval) {
    const auto battle = StartBattle({House(barracks, 10, 10)});
    std::vector<int> hitFrames;
    battle->AddUnit(Troop(), 5, 10, {.attackCallback = [&](auto, auto) {
                        hitFrames.push_back(battle->frameCount);
                    }});
    // Arrival near frame 99 and nine intervals of 20 frames end at about 279, so 400 leave time to
    // spare.
    RunFrames(*battle, 400);

    // Five cells take 100 frames, less one when the last 0.05 cells snap.
    ASSERT_EQ(hitFrames.size(), 10u);
    EXPECT_NEAR(hitFrames[0], 99, 1);
    EXPECT_EQ(hitFrames[9] - hitFrames[0], 180);
    // The troop ends in the middle of the house's cell. Ten hits of 10 have used up its 100
    // health, which ends the battle.
    EXPECT_EQ(battle->_units[0].positionOnGrid(), (Battle::BattleVector2{10.5f, 10.5f}));
    EXPECT_FALSE(battle->CanBattleGoOn());
}

TEST(Troops, ArchersStopAtTheirRangeAndSplashWhenTheShotLands) {
    const auto battle = StartBattle({House(barracks, 10, 10, 2), House(barracks, 12, 10, 2)});
    Data::Unit archer = Troop(UnitID::wizard);
    archer.attackRange = 3.0f;
    archer.rangedSpeed = 5.0f;
    archer.splashRange = 4.0f;
    battle->AddUnit(archer, 5, 10);
    // The archer walks two cells, from 5.5 to 7.5, in about 40 frames and has just shot. The
    // damage comes only when the projectile lands, within the next 12 frames.
    RunFrames(*battle, 45);
    EXPECT_NEAR(battle->_units[0].positionOnGrid().x, 7.5f, 0.06f);
    EXPECT_EQ(battle->projectiles.size(), 1u);
    RunFrames(*battle, 12);
    // The house aimed at loses the full 10, its neighbour within the splash only 5.
    EXPECT_EQ(battle->_buildings[0].health, 90.0f);
    EXPECT_EQ(battle->_buildings[1].health, 95.0f);
}

TEST(Troops, PickTheNearestOfTheirGroupAndOfEqualsTheLast) {
    using enum Data::TargetPriority;
    const struct {
        Data::TargetPriority priority;
        int target;
        float firstHit;
    } cases[] = {{all, 1, 10.0f}, {defenses, 2, 30.0f}, {resources, 3, 30.0f}, {walls, 1, 10.0f}};
    // Houses 0 and 1 are both four cells away, and the later one is chosen. The boomb is nearer
    // but is passed over. There is no wall, so a troop that prefers walls takes the same house as
    // one without preference, and its multiplier of 3 does not apply.
    for (const auto& c : cases) {
        const auto battle =
            StartBattle({House(barracks, 16, 20, 1), House(barracks, 24, 20, 1),
                         House(cannon, 20, 30), House(goldmine, 20, 10), House(boomb, 21, 20, 1)});
        Data::Unit troop = Troop();
        troop.priority = c.priority;
        troop.priorityMultiplier = 3.0f;
        battle->AddUnit(troop, 20, 20);
        // Stops at the first damage, so that exactly one blow is compared. The limit of 400 frames
        // ends a battle in which nobody strikes.
        while (battle->stats.zarnDmg.empty() && battle->frameCount < 400) {
            battle->ExecuteFrame();
        }
        EXPECT_EQ(battle->_buildings[c.target].health, 100.0f - c.firstHit) << c.target;
    }
}

TEST(Troops, BreakAWallOnlyWhenTheDetourCostsMoreThanWhatIsLeftOfIt) {
    // Going round costs about 6 more cells at a reach of 5, and over 20 at a reach of 15.
    const struct {
        int reach;
        float wallHealth;
        bool breaks;
    } cases[] = {{5, 100.0f, false}, {15, 100.0f, true}, {5, 10.0f, true}};
    for (const auto& c : cases) {
        const auto battle = BehindAWall(c.reach);
        for (int index = 1; index < Count(battle->_buildings); ++index) {
            battle->_buildings[index].health = c.wallHealth;
        }
        battle->AddUnit(Troop(), 10, 20);
        battle->ExecuteFrame();
        const Battle::Unit& unit = battle->_units[0];
        // Target 0 is the house, anything else a wall. While a troop is breaking a wall,
        // mainTarget remembers the house behind it; with a free way it stays -1.
        EXPECT_EQ(unit.target != 0, c.breaks) << c.reach;
        EXPECT_EQ(unit.mainTarget, c.breaks ? 0 : -1);
        // Paths count cells from two further out than the town does: the wall at 15 is 17 here,
        // and the path ends before it at 16. The house at 20 is 22.
        EXPECT_EQ(unit.path.value().points.back().x, c.breaks ? 16 : 22);
    }
}

TEST(Troops, JoinANearbyWallAndLeaveItWhenAnotherWayOpens) {
    const auto battle = InsideARing();
    battle->AddUnit(Troop(), 14, 20);
    // The first troop has to choose its wall before the others arrive, or there would be none to
    // join.
    RunFrames(*battle, 2);
    battle->AddUnit(Troop(), 15, 23);
    battle->AddUnit(Troop(), 28, 20);
    battle->ExecuteFrame();
    const int wall = battle->_units[0].target;
    // This is the wall at (17, 20) in the town, straight ahead of the first troop.
    EXPECT_EQ(battle->_buildings[wall].Origin(), (Battle::BattleVector2Int{19, 22}));
    // Unit 1 is the troop at (28, 20), on the far side of the ring, and unit 2 the one at (15,
    // 23), since both entered in the same frame.
    EXPECT_NE(battle->_units[1].target, wall) << "too far away";
    EXPECT_EQ(battle->_units[2].target, wall);

    // Breaking the next wall opens the ring. In the following frame the troop gives up its own
    // wall and turns to the house.
    battle->_buildings[wall + 1].TakeDamage(100.0f, *battle);
    battle->ExecuteFrame();
    EXPECT_EQ(battle->_units[0].target, 0);
}

TEST(Troops, WallBreakersDieOnTheirWallAndOthersGoOverOrUnder) {
    const auto battle = InsideARing();
    Data::Unit breaker = Troop(UnitID::wallbreaker);
    breaker.priority = Data::TargetPriority::walls;
    breaker.priorityMultiplier = 40.0f;
    battle->AddUnit(breaker, 14, 20);
    RunFrames(*battle, 80);
    EXPECT_EQ(battle->stats.zarnWallsBroken, 1);
    // The breaker was the only unit, so nobody is left once it has spent itself on the wall.
    EXPECT_FALSE(battle->IsAliveUnitsOnGrid());

    for (const auto movement :
         {Data::UnitMoveType::jump, Data::UnitMoveType::fly, Data::UnitMoveType::underground}) {
        Data::Unit troop = Troop();
        troop.movement = movement;
        battle->AddUnit(troop, 28, 20);
        battle->ExecuteFrame();
        // One unit enters per frame here, so back() is the new one. It goes for the house in its
        // first frame and picks no wall.
        EXPECT_EQ(battle->_units.back().target, 0);
    }
}

TEST(Troops, HealersTendTheNearestHurtAllyOnTheGround) {
    // Healing by touch and by projectile must give the same health at the same checks.
    for (const float rangedSpeed : {0.0f, 5.0f}) {
        const auto battle = StartBattle({});
        Data::Unit healer = Troop(UnitID::ysu);
        healer.attackRange = 3.0f;
        healer.rangedSpeed = rangedSpeed;
        Data::Unit flyer = Bystander();
        flyer.movement = Data::UnitMoveType::fly;
        battle->AddUnit(healer, 0, 0);
        battle->AddUnit(flyer, 1, 0);
        battle->AddUnit(Bystander(), 5, 0);
        battle->ExecuteFrame();
        // Unit 0 is the ally on the ground, unit 1 the flyer and unit 2 the healer, the reverse of
        // the order above. The flyer is nearer and worse hurt, yet its health stays at 10.
        battle->_units[0].health = 75.0f;
        battle->_units[1].health = 10.0f;

        RunFrames(*battle, 75);
        EXPECT_EQ(battle->_units[0].health, 85.0f);
        RunFrames(*battle, 60);
        // Healing stops at full health. With nobody left to tend, the healer has no target.
        EXPECT_EQ(battle->_units[0].health, 100.0f);
        EXPECT_EQ(battle->_units[1].health, 10.0f);
        EXPECT_EQ(battle->_units[2].target, -1);
        EXPECT_NEAR(battle->_units[2].positionOnGrid().x, 3.5f, 0.06f);
    }
}

/// The first of the kinds is unit 0; all stand in one cell beside a cannon.
std::unique_ptr<Battle> Together(std::vector<UnitID> kinds, Sim::Switches switches = {}) {
    auto battle = StartBattle({House(cannon, 10, 10, 1), Wall(11, 10)}, switches);
    // Added from last to first, because the battle gives the lowest index to the last one added.
    for (auto kind = kinds.rbegin(); kind != kinds.rend(); ++kind) {
        battle->AddUnit(Bystander(*kind), 11, 11);
    }
    battle->ExecuteFrame();
    return battle;
}

TEST(Traits, ScaleDamageByKindAndCompany) {
    using enum Data::UnitID;
    // Only the first of each list is measured, the others are its company. The archer takes 0.85
    // and deals 1.15 in this company, and its eighth blow is 1.15 * 1.6 = 1.84. For kybinh and
    // thichkhach the bonus of the first blow is gone by the eighth.
    const struct {
        std::vector<UnitID> kinds;
        float taken;
        float firstBlow;
        float eighthBlow;
    } cases[] = {
        {{khienbinh, khienbinh}, 0.65f, 1.0f, 1.0f},
        {{chuongmon, khienbinh, daituong}, 1.0f, 1.0f, 1.0f},
        {{xungxa, khienbinh}, 0.7f, 1.0f, 1.0f},
        {{archer, khienbinh, daituong}, 0.85f, 1.15f, 1.15f * 1.6f},
        {{kybinh}, 1.0f, 1.8f, 1.0f},
        {{thichkhach}, 1.0f, 1.6f, 1.0f},
        {{nothu}, 1.0f, 1.08f, 1.08f},
        {std::vector(6, barbarian), 1.0f, 1.045f, 1.045f},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(Data::ToString(c.kinds[0]));
        const auto battle = Together(c.kinds);
        EXPECT_FLOAT_EQ(ZarnTraitIn(*battle, 0), c.taken);
        std::array<float, 8> blows{};
        // Each call counts as a blow and moves the unit's count on, so the eight must be asked for
        // in order and once each.
        std::ranges::generate(blows, [&] { return ZarnTraitOut(*battle, 0, 0); });
        EXPECT_FLOAT_EQ(blows.front(), c.firstBlow);
        EXPECT_FLOAT_EQ(blows.back(), c.eighthBlow);

        const auto plain = Together(c.kinds, {.zarnTraits = false});
        EXPECT_EQ(ZarnTraitIn(*plain, 0) * ZarnTraitOut(*plain, 0, 0), 1.0f);
    }
}

TEST(Traits, ABomberBlowsUpOnceAndOnlyHurtsWalls) {
    const auto battle = Together({UnitID::phathanh});
    // The first hit kills the bomber and sets it off. The second strikes a unit that is already
    // dead and must not add to the 90 logged against the wall.
    ZarnHitUnit(*battle, {.target = 0, .damage = 500.0f});
    ZarnHitUnit(*battle, {.target = 0, .damage = 500.0f});
    EXPECT_EQ(battle->_buildings[0].health, 100.0f);
    EXPECT_EQ(battle->stats.zarnDmg.ValueOr("U:phathanh:bocpha->wall"), 90.0);
}

}  // namespace

}  // namespace Orvessa::Keepwright::Samples
