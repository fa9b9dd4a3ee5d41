/*
 * Runs defences, spells and hero buildings against units for an exact number of frames and reads
 * the outcome from health, targets, callbacks and damage statistics. Most tests place one building
 * and a row of units with Facing, adjust statuses or add spells, then run the battle. Frames last
 * 0.05 seconds and many expectations depend on the very frame in which something lands, so a
 * changed frame count changes what is tested. The case tables build a new battle for each row, so
 * nothing carries over.
 */
#include <gtest/gtest.h>

#include "sim/step/hero_buildings.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Keepwright::Samples {
namespace {

using enum Data::BuildingID;
using Data::SpellID;

/// The defence's centre is cell (11, 11); the units stand on its row, in the order of their
/// indexes.
std::unique_ptr<Battle> Facing(const Data::Building& defence,
                               std::vector<std::pair<Data::Unit, int>> units) {
    auto battle = StartBattle({defence});
    // Units waiting for the same frame receive their indexes last added first, so adding them
    // backwards gives the first in the list index 0. No frame is run here; the caller must do so
    // before it reads _units.
    for (auto unit = units.rbegin(); unit != units.rend(); ++unit) {
        battle->AddUnit(unit->first, unit->second, 11);
    }
    return battle;
}

TEST(Defences, ChooseByKindRangeAndTargetType) {
    using enum Data::BuildingTargetType;
    Data::Unit flyer = Bystander();
    flyer.movement = Data::UnitMoveType::fly;
    Data::Unit giant = Bystander();
    giant.health = 500;
    // From the centre at 11 the units stand 2, 3, 4, 6, 6 and 7 cells away. A blind range of 3
    // rules out the unit at exactly 3, so the giant at 4 is chosen. The cannon passes nearer units
    // for that giant, and the mortar picks the pair sharing a cell, while the guard with the same
    // splash takes the nearest.
    const struct {
        Data::BuildingID kind;
        Data::BuildingTargetType type;
        float blind;
        float splash;
        // An index into the row of units, or -1 where nobody qualifies, as when the sole flyer
        // stands inside the blind range.
        int target;
    } cases[] = {{archertower, all, 0, 0, 0}, {archertower, ground, 0, 0, 1},
                 {archertower, all, 3, 0, 2}, {archertower, air, 2, 0, -1},
                 {cannon, all, 0, 0, 2},      {mortor, all, 0, 0.5f, 3},
                 {guard, all, 0, 0.5f, 0}};
    for (const auto& c : cases) {
        Data::Building defence = Defence(c.kind, 10, 10);
        defence.targetType = c.type;
        defence.blindRange = c.blind;
        defence.splashRange = c.splash;
        const auto battle = Facing(defence, {{flyer, 13},
                                             {Bystander(), 14},
                                             {giant, 15},
                                             {Bystander(), 17},
                                             {Bystander(), 17},
                                             {giant, 18}});
        battle->ExecuteFrame();
        // The difference of addresses is the row's number in the table, which works only while c
        // is a reference and not a copy.
        EXPECT_EQ(battle->_buildings[0].target, c.target) << &c - cases;
    }
}

TEST(Defences, ShotsFlyAndSplashFadesWithDistance) {
    Data::Building mortar = Defence(mortor, 10, 10);
    mortar.rangedSpeed = 4.2f;
    mortar.splashRange = 2.0f;
    const auto battle = Facing(mortar, {{Bystander(), 15}, {Bystander(), 16}, {Bystander(), 20}});
    // The target is 4 cells away and the shot covers 4.2 * 0.05 = 0.21 cells a frame, so it needs
    // 19.05 steps and lands in the twentieth.
    RunFrames(*battle, 19);
    EXPECT_EQ(battle->_units[1].health, 100.0f);
    RunFrames(*battle, 1);
    EXPECT_EQ(battle->_units[0].health, 90.0f);
    // One cell from the impact is half of the splash range of 2, so half of the 10 remains. The
    // total of 15 shows that the third unit took nothing.
    EXPECT_EQ(battle->_units[1].health, 95.0f);
    EXPECT_EQ(battle->stats.zarnDmg.ValueOr("D:mortor->unit"), 15.0);
}

TEST(Defences, StatusesChangeHowMuchTheyDealInFiveSeconds) {
    const struct {
        // The timers are inherited, and the address of an inherited member has the base's type,
        // hence BuildingStatuses here.
        double Sim::BuildingStatuses::* timer;
        double seconds;
        float dealt;
    } cases[] = {{&Battle::Building::zarnRootT, 10.0, 50.0f},
                 {&Battle::Building::zarnSlow, 10.0, 30.0f},
                 {&Battle::Building::zarnStunT, 3.0, 20.0f},
                 {&Battle::Building::zarnWeakT, 10.0, 25.0f}};
    for (const auto& c : cases) {
        const auto battle = Facing(Defence(cannon, 10, 10), {{Bystander(), 15}});
        battle->_buildings[0].*c.timer = c.seconds;
        // Set in all the cases, yet it lowers the damage only while zarnWeakT runs: the rooted
        // cannon still deals its full 50.
        battle->_buildings[0].zarnWeakPct = 0.5f;
        // 95 frames are 4.75 seconds, room for five shots of 10 a second apart. A stun of 3
        // seconds leaves time for two.
        RunFrames(*battle, 95);
        EXPECT_EQ(battle->_units[0].health, 100.0f - c.dealt) << &c - cases;
    }
}

TEST(Spells, ChangeAFightOfFiveShots) {
    // Five undisturbed shots leave the unit at 50. Each lightning pulse of 100.5 takes 101, so two
    // leave 1000 - 202 = 798; three healing pulses of 5 lift the unit to 65. Freezing the cannon
    // or hiding the unit lets only two shots through.
    const struct {
        Data::Spell spell;
        int x;
        float unitHealth;
        float defenceHealth;
    } cases[] = {
        {Spell(SpellID::lightning, 2, 100.5f), 11, 50.0f, 798.0f},
        {Spell(SpellID::lightning, 1, 120.0f), 15, 50.0f,
         900.0f},  // 2.5 of its 3 cells are outside.
        {Spell(SpellID::lightning, 1, 120.0f), 16, 50.0f, 1000.0f},
        {Spell(SpellID::healing, 3, 5.0f), 15, 65.0f, 1000.0f},
        {Spell(SpellID::freeze, 3, 0.0f), 11, 80.0f, 1000.0f},
        {Spell(SpellID::invisibility, 3, 0.0f), 15, 80.0f, 1000.0f},
        {Spell(SpellID::earthquake, 3, 50.0f), 11, 50.0f, 1000.0f},
    };
    for (const auto& c : cases) {
        const auto battle = Facing(Defence(cannon, 10, 10), {{Bystander(), 15}});
        int pulses = 0;
        battle->AddSpell(c.spell, c.x, 11, {.pulseCallback = [&](auto) { ++pulses; }});
        RunFrames(*battle, 95);
        EXPECT_EQ(battle->_units[0].health, c.unitHealth) << &c - cases;
        EXPECT_EQ(battle->_buildings[0].health, c.defenceHealth) << &c - cases;
        EXPECT_EQ(pulses, c.spell.server->pulsesCount);
    }
}

TEST(Spells, RageAndHasteReachTheWholeField) {
    const auto battle = Facing(House(barracks, 20, 11), {{Troop(), 10}, {Troop(), 20}});
    // Both spells are cast in a corner far from the troops, so any effect on them shows that
    // distance does not matter.
    battle->AddSpell(Spell(SpellID::rage, 5, 0.5f, 1.0f), 44, 44);
    battle->AddSpell(Spell(SpellID::haste, 5, 2.0f), 44, 44);
    RunFrames(*battle, 10);
    EXPECT_NEAR(battle->_units[0].positionOnGrid().x, 12.5f, 0.001f);
    EXPECT_EQ(battle->_buildings[0].health, 85.0f);
}

TEST(HeroBuildings, ChaseWithinTheirLeashAndGoHome) {
    const auto battle = Facing(Master(11, 11), {{Bystander(), 16}});
    const Battle::Building& master = battle->_buildings[0];
    RunFrames(*battle, 100);
    // The unit is out of reach, so the building stops about 3 cells from home; the tolerance
    // allows for the length of a step.
    EXPECT_NEAR(master.worldCenterPosition.x - master.zarnHome.x, 3.0f, 0.11f);
    EXPECT_EQ(battle->_units[0].health, 100.0f) << "a cell beyond its leash and arm";

    // Emptying its health directly removes the only target, which sends the building home.
    battle->_units[0].health = 0.0f;
    RunFrames(*battle, 100);
    EXPECT_NEAR(master.worldCenterPosition.x, master.zarnHome.x, 0.051f);
    // Cells in the battle are numbered two higher than those given to the builders, so 11 becomes
    // 13.
    EXPECT_EQ(master.building.x, 13);
}

TEST(HeroBuildings, LeaveTheWallStandingThatTheyFellBeside) {
    for (const bool mended : {false, true}) {
        const auto battle =
            StartBattle({Master(20, 20), Wall(18, 20)}, {.mendedFallsAndHeals = mended});
        battle->AddUnit(Bystander(), 16, 20);
        RunFrames(*battle, 40);
        const Battle::Building& wall = battle->_buildings[1];
        // Everything below relies on the two sharing a cell, so the test stops here if they do
        // not.
        ASSERT_EQ(battle->_buildings[0].building.x, wall.building.x) << "it leans on the wall";

        battle->_buildings[0].TakeDamage(1000.0f, *battle);
        // With the switch on, the cell stays blocked by the standing wall after the other building
        // falls; with it off, the fall opens the cell.
        EXPECT_EQ(battle->terrain.ZarnWalkable(wall.worldCenterPosition), !mended)
            << "old replays stay as they were";
        // The wall still stands at full destruction, so it has no share in the percentage.
        EXPECT_EQ(battle->percentage, 1.0);
    }
}

TEST(HeroBuildings, UseTheSecondSkillFirstAndSplashHalf) {
    Data::Building master = Master(11, 11);
    master.zarnSkillCooldown = 0.5f;
    master.zarnSkillMult = 2.0f;
    master.zarnSkill2Cooldown = 0.5f;
    master.zarnSkill2Mult = 9.0f;
    master.zarnSkill2Splash = 1.0f;
    master.zarnSkillCap = 40.0f;
    const auto battle = Facing(master, {{Bystander(), 12}, {Bystander(), 13}});
    RunFrames(*battle, 25);
    // The cap cuts the second skill to 40, and another 10 comes from outside the skill. The
    // neighbour takes half of the capped blow, 20, so 40 + 20 = 60 is booked as skill damage.
    EXPECT_EQ(battle->_units[0].health, 50.0f);
    EXPECT_EQ(battle->_units[1].health, 80.0f);
    EXPECT_EQ(battle->stats.zarnDmg.ValueOr("D:character:skill->unit"), 60.0);
}

Data::Building Slammer(int kind) {
    Data::Building master = Master(11, 11);
    // So short a cooldown starts the wind-up at once. The measures for all shapes are filled in
    // together, and the kind decides which ones count.
    master.zarnSlamCooldown = 0.01f;
    master.zarnSlamKind = kind;
    master.zarnSlamRadius = 2.0f;
    master.zarnSlamInner = 1.5f;
    master.zarnSlamLen = 4.0f;
    master.zarnSlamWidth = 1.0f;
    return master;
}

TEST(HeroBuildings, SlamsLandInTheirShapeAfterTheWindUp) {
    const struct {
        int kind;
        // One letter for each unit in index order, x for struck. They stand 1, 2 and 4 cells east
        // of the building and 2 west. Kind 4 is a ring from 1.5 to 2, so it strikes both units at
        // 2 cells and spares the one at 1; kind 1 spares the western unit, so it is not centred on
        // the building.
        std::string struck;
        int warnings;
    } cases[] = {{1, "xx..", 1}, {2, "xxx.", 1}, {3, "xxxx", 3}, {4, ".x.x", 1}};
    for (const auto& c : cases) {
        const auto battle =
            Facing(Slammer(c.kind),
                   {{Bystander(), 12}, {Bystander(), 13}, {Bystander(), 15}, {Bystander(), 9}});
        int reports = 0;
        battle->callbacks.zarnSlamCallback = [&](auto...) { ++reports; };
        battle->callbacks.zarnUltCallback = [&](auto...) { ++reports; };
        // Warnings come during the wind-up, and the blow lands in frame 31, not before.
        RunFrames(*battle, 30);
        EXPECT_EQ(reports, c.warnings);
        EXPECT_EQ(battle->stats.zarnSlamHits, 0);
        RunFrames(*battle, 1);
        std::string struck;
        for (const Battle::Unit& unit : battle->_units) {
            // Exactly one slam of 30 gives 70; a unit hurt in any other way would show as a dot.
            struck += unit.health == 70.0f ? 'x' : '.';
        }
        EXPECT_EQ(struck, c.struck);
    }
}

TEST(HeroBuildings, ASpearmanBreaksAWindUpOnceIn199Frames) {
    Data::Unit spearman = Troop(Data::UnitID::thuongbinh);
    // Great health keeps him alive, and blows without damage keep the building standing, while he
    // strikes fast enough to break a wind-up as soon as that is allowed.
    spearman.health = 10000;
    spearman.attackSpeed = 0.01f;
    spearman.damage = 0.0f;
    Data::Building master = Slammer(1);
    // 60 seconds is far beyond the 300 frames, or 15 seconds, of this test, so no slam can land by
    // itself.
    master.zarnSlamDelay = 60.0f;
    const auto battle = Facing(master, {{spearman, 12}});
    std::vector<int> frames;
    battle->callbacks.zarnCanCallback = [&](auto...) { frames.push_back(battle->frameCount); };
    RunFrames(*battle, 300);
    EXPECT_EQ(frames, (std::vector{0, 199}));
    EXPECT_EQ(battle->stats.zarnSlamCount, 0);
}

}  // namespace

}  // namespace Orvessa::Keepwright::Samples
