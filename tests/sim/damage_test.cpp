/*
 * Measures what a single blow takes from a hero or a building after guards, elements, set bonuses
 * and route effects have acted on it. The fixture builds a fresh battle and runs one frame, then a
 * test writes statuses straight into the hero or the building and strikes through the two hit
 * helpers, which return the health lost. Health, shields, budgets and cooldowns carry over between
 * blows in the same battle, so the order of the expectations is part of each test. A frame lasts
 * 0.05 seconds, which is how frame counts become durations here.
 */
#include <gtest/gtest.h>

#include "sim/damage/blows.hpp"
#include "sim/damage/hits.hpp"
#include "sim/hero/skill_resolution.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Keepwright::Samples {
namespace {

using Sim::ZarnKimParams;
using Sim::ZarnRouteParams;

/// An idle metal hero with 1,000 health, and far away a metal hero building and a hut with as much.
class DamageTest : public testing::Test {
protected:
    // May be called again within a test: it replaces the battle, so a reference obtained from
    // TheHero() or TheMaster() before the call must not be used after it.
    void Start(Sim::Switches switches = {}, std::string sect = "") {
        Data::Building master = Master(30, 30);
        master.zarnElement = Sim::Element::kMetal;
        battle =
            StartBattle({master, House(Data::BuildingID::buildershut, 32, 30, 1, 1000)}, switches);
        Data::Unit hero = Hero({Skill(Data::ZarnTarget::CIRCLE)});
        hero.priority = Data::TargetPriority::none;
        hero.zarnElement = Sim::Element::kMetal;
        hero.zarnSect = std::move(sect);
        battle->AddUnit(hero, 0, 0);
        // The tests reach the hero through _units[0], so a frame is run before any of them touches
        // him.
        battle->ExecuteFrame();
    }

    Battle::Unit& TheHero() { return battle->_units[0]; }
    Battle::Building& TheMaster() { return battle->_buildings[0]; }

    /// Each gives the health that the direct hit takes.
    float HitHero(float damage, bool ranged = false) {
        const float before = TheHero().health;
        ZarnHitUnit(*battle, {.source = "D:test",
                              .target = 0,
                              .damage = damage,
                              .attacker = 0,
                              .direct = true,
                              .ranged = ranged});
        // This is a net change: a blow that kills and triggers a revival gives the health before
        // it minus the revived health.
        return before - TheHero().health;
    }
    float HitMaster(float damage) {
        const float before = TheMaster().health;
        ZarnHitBuilding(
            *battle,
            {.source = "U:test", .target = 0, .damage = damage, .attacker = 0, .direct = true});
        return before - TheMaster().health;
    }

    std::unique_ptr<Battle> battle;
};

TEST(Rolls, AreTheKnownHash) {
    // The roll takes nothing but these four integers, so the expected values pin the exact
    // arithmetic, negative inputs included.
    EXPECT_EQ(Sim::ZarnRoll100(0, -1, -7, -3), 0);
    EXPECT_EQ(Sim::ZarnRoll100(0, 0, 0, 0), 90);
    EXPECT_EQ(Sim::ZarnRoll100(100, 5, 2, 1), 98);
}

TEST_F(DamageTest, GuardsApplyInOrderEvasionDodgeShieldRevive) {
    Start();
    Battle::Unit& hero = TheHero();
    hero.zarnEvadeT = 1.0;
    hero.unit.zarnDodgePct = 100;
    hero.zarnShieldT = 1.0;
    hero.zarnShieldHp = 50.0f;
    hero.zarnReviveT = 1.0;
    hero.zarnRevivePct = 40.0f;

    EXPECT_EQ(HitHero(5000.0f), 0.0f);
    // Evasion answers before dodge is tried, so no roll has been counted yet.
    EXPECT_EQ(battle->stats.zarnGearRolls, 0);
    hero.zarnEvadeT = 0.0;
    EXPECT_EQ(HitHero(5000.0f), 0.0f);
    hero.unit.zarnDodgePct = 0;
    EXPECT_EQ(HitHero(40.0f), 0.0f);
    // The shield of 50 swallowed the first 40 and has 10 left, so 30 of this blow gets through and
    // health falls to 970.
    EXPECT_EQ(HitHero(40.0f), 30.0f);
    // The blow kills, and the revival sets health to 40 percent of 1,000: 970 - 400 = 570.
    EXPECT_EQ(HitHero(5000.0f), 570.0f);
    EXPECT_EQ(HitHero(5000.0f), 400.0f);
    // Only 30 + 400 is booked; the blow that the revival undid adds nothing.
    EXPECT_EQ(battle->stats.zarnDmg.ValueOr("D:test->unit"), 430.0);
}

TEST_F(DamageTest, ElementsUseTheBattlesOwnTuningAndRecordWhatTheyReallyChanged) {
    Start({.elements = Data::ElementTuningNamed("A")});
    TheHero().unit.zarnElement = Sim::Element::kFire;
    EXPECT_NEAR(HitMaster(100.0f), 110.0f, 0.001f);
    TheMaster().health = 104.0f;
    HitMaster(100.0f);
    // Without its element the hit would have left 4 of the 104 health, so the bonus of 10 really
    // changed only 4.
    EXPECT_EQ(battle->zarnElemHits.back().delta, 4.0f);
    EXPECT_EQ(battle->zarnElemHits.back().rel, 1);
    for (int hit = 0; hit < 512; ++hit) {
        HitMaster(1.0f);
    }
    // One hit, another and then 512 more leave 258 entries, so the list grows more slowly than the
    // hits.
    EXPECT_EQ(battle->zarnElemHits.size(), 258u);
}

TEST_F(DamageTest, EachWeaponElementHasItsEffect) {
    const struct {
        int element;
        float damageInFourSeconds;
        double slow;
        // EXPECT_EQ compares exactly, so the fifth case holds 0.3f widened to double, which
        // differs from the double 0.3.
        double stun;
    } cases[] = {{1, 112.0f, 0, 0},
                 {2, 116.0f, 0, 0},
                 {3, 100.0f, 2, 0},
                 {4, 130.0f, 0, 0},
                 {5, 100.0f, 0, 0.3f}};
    for (const auto& c : cases) {
        Start();
        RunFrames(*battle, 3);
        TheHero().unit.zarnWeaponElem = c.element;
        TheHero().unit.zarnWeaponFx = 2.0f;
        HitMaster(100.0f);
        // Both timers are read before another frame can run them down.
        EXPECT_EQ(TheMaster().zarnSlow, c.slow);
        EXPECT_EQ(TheMaster().zarnStunT, c.stun);
        // The ticks are hits of the same weapon, and would renew its effect.
        TheHero().unit.zarnWeaponFx = 0.0f;
        RunFrames(*battle, 80);
        EXPECT_NEAR(1000.0f - TheMaster().health, c.damageInFourSeconds, 0.001f) << c.element;
    }
}

TEST_F(DamageTest, TheMetalSetGuardsAndReflectsBothWaysWithinItsBudget) {
    Start({.zarnKim = ZarnKimParams::Preset("C")});
    // The blow of 100 sends 22 back, the ranged one half of that, 11. The 500 sends back 57, which
    // brings the total to 90, although 22 percent of it would be 110.
    EXPECT_NEAR(HitHero(100.0f), 76.27f, 0.01f);
    EXPECT_NEAR(TheMaster().health, 978.0f, 0.01f);
    HitHero(100.0f, true);
    EXPECT_NEAR(TheMaster().health, 967.0f, 0.01f);
    HitHero(500.0f);
    EXPECT_NEAR(TheMaster().health, 910.0f, 0.01f);

    TheHero().health = 260.0f;
    EXPECT_NEAR(HitMaster(100.0f), 67.12f, 0.01f);
    // The hero stood at 260, so the 10 added to the earlier 90 leave him at 250, a quarter of his
    // 1,000.
    EXPECT_NEAR(battle->stats.zarnReflectDealt, 100.0, 0.01) << "only 10 more, down to the floor";
}

TEST_F(DamageTest, TheGoldenBellReflectsSixPercentOfABuildingASecond) {
    Start();
    TheHero().zarnAlahanT = 5.0;
    for (const float expected : {940.0f, 880.0f}) {
        // Nine blows of 50 in one instant still cost the building only 60, and both rounds
        // together stay below the hero's 1,000 health.
        for (int hit = 0; hit < 9; ++hit) {
            HitHero(50.0f);
        }
        EXPECT_NEAR(TheMaster().health, expected, 0.01f);
        // 21 frames are 1.05 seconds, just enough to open a new one-second allowance.
        RunFrames(*battle, 21);
    }
}

TEST_F(DamageTest, RoutesResistAndProcOncePerCooldown) {
    Start({.zarnRoute = ZarnRouteParams::Preset("SECT_03_R2")}, "SECT_03");
    // 115 / 1.15 is 100, of which the metal building lands 80. Once it is fire, 805 / 1.15 = 700
    // lands whole, leaving the hero 220.
    EXPECT_NEAR(HitHero(115.0f), 80.0f, 0.01f);
    TheMaster().building.zarnElement = Sim::Element::kFire;
    EXPECT_NEAR(HitHero(805.0f), 700.0f, 0.01f);
    EXPECT_EQ(HitHero(115.0f), 0.0f) << "invulnerable";
    RunFrames(*battle, 41);
    TheHero().position = TheMaster().worldCenterPosition;
    EXPECT_NEAR(HitHero(115.0f), 96.0f, 0.01f) << "two buildings crowd it";
    EXPECT_EQ(battle->stats.zarnRouteProcs, 1);

    Start({.zarnRoute = ZarnRouteParams::Preset("SECT_01_R2")});
    TheHero().health = 300.0f;
    EXPECT_NEAR(HitHero(120.0f), 100.0f, 0.01f);
    // The blow still took 100 of his health, so the shield that stands afterwards did not soften
    // it.
    EXPECT_EQ(TheHero().zarnShieldHp, 300.0f);
    EXPECT_NEAR(battle->stats.zarnRouteReflect, 33.6, 0.01);
}

TEST_F(DamageTest, TheChargeOfThienVuongSparesAllButItsMainTarget) {
    Start({.zarnTv = Sim::ZarnTvParams{}}, "SECT_03");
    TheHero().unit.zarnSlots[0].skillId = "SKILL_TV_823";
    TheHero().unit.zarnSlots[0].radius = 3.0f;
    ZarnResolve(*battle, {.hero = 0, .mode = Data::ZarnTarget::CIRCLE, .point = {34.5f, 32.5f}});
    EXPECT_NEAR(battle->_buildings[1].health, 1000.0f - 31.2f, 0.01f);
    // The point lies at the hut, which takes the full 31.2; the other building takes 40 percent of
    // that, 12.48.
    EXPECT_NEAR(TheMaster().health, 1000.0f - 12.48f, 0.01f);
}

}  // namespace

}  // namespace Orvessa::Keepwright::Samples
