/*
 * Drives a hero through queued commands and checks what is refused, when blows land, whom they
 * strike and what he does by himself. Send queues a command and runs frames; the first of them
 * takes it up, and an accepted cast strikes some frames later, so a test must run enough frames
 * before it reads the result. Outcomes are read from the huts' lost health, the acknowledgements,
 * the statistics and the callbacks. Goals travel as hundredths of a battle cell, and steering as a
 * direction whose full length is 1000.
 */
#include <gtest/gtest.h>

#include "data/release_table.hpp"
#include "sim/damage/hits.hpp"
#include "sim/hero/auto_cast.hpp"
#include "sim/hero/commands.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Keepwright::Samples {
namespace {

using enum Data::BuildingID;
using namespace Data::ZarnCmdType;
using namespace Data::ZarnTarget;
using Data::ZarnCmd;
using Data::ZarnHeroSlot;

/// An idle hero at (12.5, 12.5) in battle cells, three huts in a row east of it and one to the
/// north.
class HeroTest : public testing::Test {
protected:
    // Switches passed in replace the default whole, so a test that needs developer commands must
    // name zarnDevCommands again, and an empty set turns them off.
    void Start(std::vector<ZarnHeroSlot> skills,
               Sim::Switches switches = {.zarnDevCommands = true}) {
        battle = StartBattle({Hut(13, 10), Hut(15, 10), Hut(20, 10), Hut(10, 14)}, switches);
        Data::Unit hero = Hero(std::move(skills));
        hero.priority = Data::TargetPriority::none;
        battle->AddUnit(Bystander(), 9, 10);
        // Added last, the hero still gets index 0 and the bystander index 1, since units waiting
        // for the same frame are taken in reverse.
        battle->AddUnit(hero, 10, 10);
        battle->ExecuteFrame();
    }

    static Data::Building Hut(int x, int y) { return House(buildershut, x, y, 1, 1000); }
    Battle::Unit& TheHero() { return battle->_units[0]; }
    Battle::Unit& Ally() { return battle->_units[1]; }

    // The count includes the frame that takes up the command, so with the default of 1 the caller
    // sees the state right after it was accepted or refused.
    void Send(const ZarnCmd& command, int frames = 1) {
        battle->ZarnQueueCmd(command);
        RunFrames(*battle, frames);
    }

    // One entry for each hut in the order of Start: the three in the eastern row from near to far,
    // then the northern one.
    std::vector<float> DamageToHuts() const {
        std::vector<float> damage;
        for (const Battle::Building& hut : battle->_buildings) {
            damage.push_back(hut.MaxHealth() - hut.health);
        }
        return damage;
    }

    std::unique_ptr<Battle> battle;
};

TEST_F(HeroTest, RefusesWhatMakesNoSense) {
    // Slots are checked against the four skills, and b is a building's index. The goal 4900, cell
    // 49, is still inside the field and merely too far for the cast, while 4901 is no longer a
    // position. The line skill is refused because the command gives it no direction.
    const struct {
        ZarnCmd command;
        std::string reason;
    } cases[] = {
        {{.type = kCast, .slot = 7}, "NOT_IN_LOADOUT"},
        {{.type = kCast, .slot = -1}, "NOT_IN_LOADOUT"},
        {{.type = kAutoCast, .slot = -1}, "NOT_IN_LOADOUT"},
        {{.type = kCast, .slot = 0, .b = 99999}, "INVALID_TARGET"},
        {{.type = kCast, .slot = 0, .b = 2}, "OUT_OF_RANGE"},
        {{.type = kCast, .slot = 1, .gx = -500000, .gy = 99999999}, "INVALID_POSITION"},
        {{.type = kCast, .slot = 1, .gx = 4900}, "OUT_OF_RANGE"},
        {{.type = kCast, .slot = 2}, "INVALID_VECTOR"},
        {{.type = kCast, .slot = 3}, "NO_RESOURCE"},
        {{.type = kSteer, .dx = 1000}, "NOT_MANUAL"},
        {{.type = kWalkTo, .gx = 4901}, "INVALID_POSITION"},
        {{.type = kAttack, .b = 99999}, "INVALID_TARGET"},
        {{.type = kDeveloperStatus}, "DEV_DISABLED"},
        {{.type = 8}, "BAD_TYPE"},
    };
    ZarnHeroSlot dear = Skill(SELF);
    dear.cost = 101.0f;
    for (const auto& c : cases) {
        Start({Skill(TARGET_ENEMY), Skill(CIRCLE), Skill(LINE), dear}, {});
        Send(c.command);
        EXPECT_EQ(battle->stats.zarnRejects.ValueOr(c.reason), 1) << &c - cases;
        // A refusal must leave no trace: no blow is pending and control has not changed hands.
        EXPECT_EQ(battle->ZarnNextHitFrame(), -1);
        EXPECT_FALSE(TheHero().zarnManual);
    }
}

TEST_F(HeroTest, ACastLocksThenCoolsDownUnlessTheServerApprovedTheNext) {
    Start({Skill(SELF)});
    Send({.type = kCast, .seq = 1});
    EXPECT_EQ(battle->ZarnNextHitFrame(), 8);
    // These 98 frames reach frame 100, so the third cast comes 99 frames after the first: 4,950 of
    // 5,000 milliseconds have passed and 50 remain. One frame later the fourth is accepted.
    Send({.type = kCast, .seq = 2}, 98);
    Send({.type = kCast, .seq = 3});
    Send({.type = kCast, .seq = 4});
    // Sent right after an accepted cast, this one would meet a running cooldown, but the approval
    // carries it through and starts the cooldown afresh.
    Send({.type = kCast, .seq = 5, .srvOk = true});
    const std::vector<Sim::CastAck> expected = {
        {.seq = 1, .cooldownMs = 5000, .frame = 2},
        {.seq = 2, .result = Battle::ZARN_REJ_CASTING, .cooldownMs = 4950, .frame = 3},
        {.seq = 3, .result = Battle::ZARN_REJ_COOLDOWN, .cooldownMs = 50, .frame = 101},
        {.seq = 4, .cooldownMs = 5000, .frame = 102},
        {.seq = 5, .cooldownMs = 5000, .frame = 103}};
    EXPECT_EQ(battle->zarnAcks, expected);
    // Only the first cast has struck; those of frames 102 and 103 still have their release ahead
    // when the test ends.
    EXPECT_EQ(battle->stats.zarnCastLog, "R7 ");
}

TEST_F(HeroTest, SwitchesChooseTheRootAndWhetherAStunInterrupts) {
    const ZarnReleaseTable::Entry release = ZarnReleaseTable::SKILL[0];
    ZarnHeroSlot skill = Skill(AUTO_TARGET);
    skill.skillId = release.skillId;
    for (const bool on : {false, true}) {
        Start({skill}, {.ZARN_MOVE_LOCK = on, .ZARN_CASTINT = on, .zarnDevCommands = true});
        Send({.type = kCast});
        // Only the accepting frame has run, so the lock still has its full length. With the switch
        // on it is the table's time plus 0.35 seconds, otherwise 0.85.
        EXPECT_EQ(TheHero().zarnCastLock, on ? release.seconds + 0.35f : 0.85f);
        // The stun arrives one frame after the cast, before its release. Where it interrupts, the
        // hut loses nothing; otherwise the blow of 30 still lands.
        Send({.type = kDeveloperStatus, .slot = 1, .b = 20}, 10);
        EXPECT_EQ(battle->stats.zarnCastLog, on ? "N2/8 " : "R7 ");
        EXPECT_EQ(DamageToHuts()[0], on ? 0.0f : 30.0f);
    }

    skill.castTime = 1.5f;  // a late blow holds him longer than the clip
    // Developer commands are off in this battle, as it sends none.
    Start({skill}, {.ZARN_MOVE_LOCK = true});
    Send({.type = kCast});
    EXPECT_EQ(TheHero().zarnCastLock, 1.5f);
}

TEST_F(HeroTest, EachTargetModeHitsItsBuildings) {
    // A plain blow is 30, so mult 2 and flat 10 give 70, and a cap of 50 cuts 60 to 50. Three hits
    // and two extra ones at 40 percent make 90 + 24 = 114. A dot of 50 percent adds 15 a second
    // for two seconds, 60 in all.
    const struct {
        ZarnHeroSlot skill;
        // An approved command passes over the range check: with a cast range of 1 the first hut, 3
        // cells away, is still struck. Vectors give only a direction, so dx = 1 and a million on
        // both axes work alike.
        ZarnCmd command;
        // With radius 3 around the second hut, the first one is 2 cells off and takes half, 15,
        // while the third, 5 cells off, takes nothing.
        std::vector<float> damage;
    } cases[] = {
        {{.targetMode = AUTO_TARGET, .mult = 2, .flat = 10}, {}, {70, 0, 0, 0}},
        {{.targetMode = AUTO_TARGET, .mult = 2, .cap = 50, .castRange = 1},
         {.srvOk = true},
         {50, 0, 0, 0}},
        {{.targetMode = TARGET_ENEMY, .castRange = 5, .radius = 3}, {.b = 1}, {15, 30, 0, 0}},
        {{.targetMode = TARGET_ENEMY, .hitCount = 3, .extraHits = 2, .extraHitPct = 40},
         {.b = 3},
         {0, 0, 0, 114}},
        {{.targetMode = TARGET_ENEMY, .critPct = 100, .critMult = 3}, {.b = 3}, {0, 0, 0, 90}},
        {{.targetMode = TARGET_GROUND, .radius = 1}, {.gx = 1650, .gy = 1250}, {30, 30, 0, 0}},
        {{.targetMode = CIRCLE, .radius = 1, .dotPct = 50, .dotSec = 2},
         {.gx = 1250, .gy = 1550},
         {0, 0, 0, 60}},
        {{.targetMode = DIRECTIONAL, .lineLength = 9.5f}, {.dx = 1}, {30, 30, 30, 0}},
        {{.targetMode = CONE, .lineLength = 9}, {.dy = 1000}, {0, 0, 0, 30}},
        {{.targetMode = LINE, .lineLength = 9, .lineWidth = 5},
         {.dx = 1000000, .dy = 1000000},
         {30, 0, 0, 30}},
    };
    // Taken by copy because the loop completes the skill and the command. That rules out the index
    // by address, so a failure prints the target mode.
    for (auto c : cases) {
        c.skill.skillId = "SKILL";
        // Otherwise the hero could cast by himself during the 80 frames and add to the damage.
        c.skill.autoCast = false;
        c.command.type = kCast;
        Start({c.skill});
        // 80 frames are 4 seconds, longer than the flight to the release and the 2 seconds of the
        // longest dot together.
        Send(c.command, 80);
        EXPECT_EQ(DamageToHuts(), c.damage) << c.skill.targetMode;
    }
}

TEST_F(HeroTest, SkillsLayTheirStatusesInOrder) {
    Start({{.skillId = "CURSE",
            .slowSec = 1,
            .autoCast = false,
            .dotPct = 10,
            .dotSec = 1,
            .dotKind = 2,
            .stunSec = 1,
            .weakenPct = 30,
            .weakenSec = 1,
            .rootSec = 1},
           {.skillId = "BLESS",
            .targetMode = SELF,
            .healPct = 10,
            .hastePct = 20,
            .buffPct = 50,
            .buffSec = 1,
            .allyRadius = 2,
            .autoCast = false,
            .shieldPct = 5,
            .shieldSec = 1,
            .moveBuffPct = 30,
            .moveBuffSec = 1,
            .alahanSec = 1,
            .reviveSec = 1,
            .manaPct = 10,
            .allyHealPct = 20,
            .evadeSec = 1}});
    std::vector<int> events;
    // The kinds are collected in the order they are reported, and the lists below compare that
    // order too.
    battle->callbacks.zarnEventCallback = [&](int kind, int, float) { events.push_back(kind); };
    Send({.type = kCast, .slot = 0}, 20);
    // The exchange empties the list, so the second cast is compared without the events of the
    // first.
    EXPECT_EQ(std::exchange(events, {}), (std::vector{6, 7, 8, 9, 3}));

    TheHero().health = 500.0f;
    Send({.type = kCast, .slot = 1}, 7);
    EXPECT_EQ(events, (std::vector{10, 19, 21, 22, 17, 14, 12, 12, 4, 4}));
    // His own heal of 10 percent and the group heal of 20 percent both reach him: 500 + 100 + 200.
    EXPECT_EQ(TheHero().health, 800.0f);
    EXPECT_EQ(TheHero().zarnShieldHp, 50.0f);
    EXPECT_EQ(Ally().zarnBuffPct, 0.5f);
    // The ally shares the damage buff but not the haste, which stays with the caster.
    EXPECT_EQ(Ally().zarnHastePct, 0.0f);
    // 20 frames are the one second that the shield lasts; what is left of it then disappears.
    RunFrames(*battle, 20);
    EXPECT_EQ(TheHero().zarnShieldHp, 0.0f);
}

TEST_F(HeroTest, AHealGoesToTheMostInjured) {
    ZarnHeroSlot heal = Skill(TARGET_ALLY);
    heal.healPct = 25.0f;
    Start({heal});
    // With nobody hurt there is no ally to choose, which is told by -1.
    EXPECT_EQ(battle->ZarnPeekAllyFor(0), -1);
    TheHero().health = 900.0f;
    // The hero lacks 100 health and the ally only 50, but the ally is down to half while he has
    // nine tenths: the share decides, not the amount.
    Ally().health = 50.0f;
    EXPECT_EQ(battle->ZarnPeekAllyFor(0), 1);
    Send({.type = kCast}, 10);
    // A quarter of the ally's own maximum of 100 is added, not a quarter of the hero's.
    EXPECT_EQ(Ally().health, 75.0f);
    EXPECT_EQ(TheHero().health, 900.0f);
}

TEST_F(HeroTest, AurasPulseEverySecondAndGearHealsOnItsCooldown) {
    Start({Skill(SELF)});
    Data::Unit& gear = TheHero().unit;
    gear.zarnAuraDotPct = 100.0f;
    gear.zarnAuraRegenPct = 1.0f;
    gear.zarnAuraRadius = 2.5f;
    gear.zarnAutoHealPct = 10.0f;
    gear.zarnAutoHealBelow = 0.5f;
    gear.zarnAutoHealCd = 30.0f;
    TheHero().health = 100.0f;
    RunFrames(*battle, 60);
    // Three pulses of 1 percent give 30 and the gear gives 100 once, as its 30 seconds of cooldown
    // outlast the 60 frames: 100 + 30 + 100.
    EXPECT_EQ(TheHero().health, 230.0f);
    // Only the nearest hut lies within the aura, and it loses 20 at each of the three pulses.
    EXPECT_EQ(DamageToHuts(), (std::vector<float>{60, 0, 0, 0}));
}

TEST_F(HeroTest, AHeroWhoCameInWoundedKeepsWhatARevivalGave) {
    for (const bool mended : {false, true}) {
        Start({Skill(SELF)}, {.mendedFallsAndHeals = mended});
        // The health he came in with is the ceiling for healing, far below his maximum of 1,000.
        TheHero().unit.zarnStartHealth = 200;
        TheHero().unit.zarnAuraRegenPct = 1.0f;
        TheHero().health = 200.0f;
        TheHero().zarnReviveT = 1.0;
        TheHero().zarnRevivePct = 40.0f;
        Sim::ZarnHitUnit(*battle, {.source = "D:test", .target = 0, .damage = 5000.0f});
        EXPECT_EQ(TheHero().health, 400.0f);
        // Long enough for an aura pulse. With the switch on, a hero above his ceiling keeps his
        // 400 and gains nothing more; with it off, the pulse sets him back to 200.
        RunFrames(*battle, 25);
        EXPECT_EQ(TheHero().health, mended ? 400.0f : 200.0f) << "old replays stay as they were";
    }
}

TEST_F(HeroTest, NobodyHealsAHeroWhoIsAsWellAsSheCanBe) {
    for (const bool mended : {false, true}) {
        ZarnHeroSlot own{.skillId = "OWN", .targetMode = SELF, .healPct = 10};
        ZarnHeroSlot ally{.skillId = "ALLY", .targetMode = TARGET_ALLY, .healPct = 10};
        ZarnHeroSlot around{.skillId = "ALL", .targetMode = SELF, .allyHealPct = 10};
        Start({own, ally, around}, {.mendedFallsAndHeals = mended});
        Data::Unit healer = Troop(Data::UnitID::ysu);
        healer.attackRange = 3.0f;
        battle->AddUnit(healer, 0, 0);
        Data::Unit& gear = TheHero().unit;
        gear.zarnStartHealth = 200;
        gear.zarnAutoHealPct = 10.0f;
        // 200 is below half of 1,000, so the gear has a reason to act unless it measures him
        // against the health he came in with.
        gear.zarnAutoHealBelow = 0.5f;
        gear.zarnAutoHealCd = 30.0f;
        TheHero().health = 200.0f;
        RunFrames(*battle, 100);
        // With the switch off, the three skills, the gear and the healer all turn to him although
        // he cannot gain anything; with it on, none does.
        const int heals = mended ? 0 : 1;
        EXPECT_EQ(battle->stats.zarnAutoBySlot, (std::array{heals, heals, heals, 0}));
        EXPECT_EQ(battle->stats.zarnAutoTriggers, heals);
        // The healer joined after the frame in Start, so she stands behind the first two, at index
        // 2.
        EXPECT_EQ(battle->_units[2].target, heals ? 0 : -1);
        EXPECT_EQ(battle->stats.zarnHealDone, 0.0f);

        TheHero().health = 150.0f;
        // Once he really lacks health both settings heal him, up to 200 and no further. 600 frames
        // also cover the gear's cooldown of 30 seconds.
        RunFrames(*battle, 600);
        EXPECT_EQ(TheHero().health, 200.0f);
    }
}

TEST_F(HeroTest, TellsWhatAHealAndABreathReallyGave) {
    Start({{.skillId = "BREATHE",
            .targetMode = SELF,
            .healPct = 10,
            .autoCast = false,
            .manaPct = 20}});
    std::vector<float> told;
    TheHero().callbacks.healCallback = [&](std::int64_t, float gained) { told.push_back(gained); };
    battle->callbacks.zarnEventCallback = [&](int, int, float value) { told.push_back(value); };
    TheHero().health = 970.0f;
    TheHero().zarnResource = 95.0f;
    Send({.type = kCast}, 10);
    // The heal would give 100 but only 30 was missing, and the breath would give 20 but only 5
    // was. Exactly two notices come, the heal first.
    EXPECT_EQ(told, (std::vector{30.0f, 5.0f}));
}

TEST_F(HeroTest, ADashStopsShortOfItsTargetAndOfWhatBlocksIt) {
    // The first hut begins at x = 15, and the dash at it ends 0.75 before. A dash at the third
    // would reach 18.5 from 12.5, but the first hut stands in the way and stops it at 14.75.
    for (const auto& [target, end] : {std::pair(0, 14.25f), std::pair(2, 14.75f)}) {
        ZarnHeroSlot dash = Skill(TARGET_ENEMY);
        dash.castRange = 20.0f;
        dash.dashCells = 6.0f;
        Start({dash});
        Send({.type = kCast, .b = target}, 8);
        EXPECT_EQ(TheHero().position.x, end);
        // Only 0.4 seconds have passed, less than the usual 0.85, so it is the dash that ended the
        // lock early.
        EXPECT_EQ(TheHero().zarnCastLock, 0.0);
    }
}

TEST_F(HeroTest, TheJoystickIsStoppedByABuildingOrSlidesAlongIt) {
    Start({Skill(SELF)});
    // Steering is refused without manual control, so this must be queued first; both commands are
    // then taken up in the same frame.
    battle->ZarnQueueCmd({.type = kControlMode, .slot = 1});
    Send({.type = kSteer, .dx = 1000}, 60);
    EXPECT_NEAR(TheHero().position.x, 14.97f, 0.03f);
    EXPECT_GT(battle->stats.zarnBlockedSteps, 0);
    // The eastward part still presses against the hut and is lost, while the northward part
    // carries him from 12.5 to 12.8.
    Send({.type = kSteer, .dx = 800, .dy = 600}, 10);
    EXPECT_LT(TheHero().position.x, 15.0f);
    EXPECT_NEAR(TheHero().position.y, 12.8f, 0.01f);
    // One steer command stays in force until the next, so without this status he would have gone
    // on sliding for another 10 frames.
    Send({.type = kDeveloperStatus, .slot = 2, .b = 20}, 10);
    EXPECT_NEAR(TheHero().position.y, 12.8f, 0.01f);
}

TEST_F(HeroTest, WalksRoundBuildingsToAGoalAndSurvivesOneOnTheEdge) {
    Start({Skill(SELF)});
    // The goal lies beyond two huts in his own row. No blocked step may be counted, so he has to
    // go round them and not push against them.
    Send({.type = kWalkTo, .gx = 1950, .gy = 1250}, 250);
    EXPECT_LE(TheHero().position.DistanceTo({19.5f, 12.5f}), 0.2f);
    EXPECT_EQ(battle->stats.zarnIntentArrivals, 1);
    EXPECT_EQ(battle->stats.zarnBlockedSteps, 0);
    // 4900 on both axes is the outermost goal that is accepted. The arrivals are counted over the
    // whole battle, hence 2 below.
    Send({.type = kWalkTo, .gx = 4900, .gy = 4900}, 1200);
    EXPECT_EQ(battle->stats.zarnIntentArrivals, 2);
}

TEST_F(HeroTest, AnOrderedAttackMakesAtMostThreeHitsWithItsBuiltInSkill) {
    Start({Skill(SELF)});
    TheHero().unit.zarnSkillCooldown = 2.5f;
    TheHero().unit.zarnSkillMult = 2.0f;
    TheHero().unit.zarnSkillSplash = 2.0f;
    TheHero().unit.zarnBasicMul = 0.5f;
    // The slot carries the number of hits asked for, and 9 is cut to 3.
    Send({.type = kAttack, .slot = 9, .b = 0}, 200);
    // The skill deals 30 * 2 = 60 and half of it as splash to the second hut; two basic blows of
    // 30 * 0.5 = 15 bring the first hut to 90.
    EXPECT_EQ(DamageToHuts(), (std::vector<float>{90, 30, 0, 0}));
    // The splash of 30 is booked under another name, though it counts in the total of 120.
    EXPECT_EQ(battle->stats.zarnDmg.ValueOr("U:chuongmon:skill->bld"), 60.0);
    EXPECT_EQ(Sim::HeroDealt(battle->stats), 120.0);
    // The order is over after the third hit, so he has no target, although both huts still stand.
    EXPECT_EQ(TheHero().target, -1);
}

TEST_F(HeroTest, StrikesAWallThatHeIsOrderedToThoughWhatHeBrokeWallsForHasFallen) {
    for (const int purpose : {0, Sim::kForItself}) {
        Start({Skill(SELF)});
        // Turns the first hut into a wall after the battle has started, keeping its place and
        // health.
        battle->_buildings[0].building.id = wall;
        battle->_buildings[1].health = 0;
        // He remembers the second building, already fallen, as the one he was breaking walls for.
        // An order with purpose 0 then does no damage to the wall, while one marked kForItself
        // does.
        TheHero().mainTarget = 1;
        TheHero().position = {14.5f, 12.5f};
        Send({.type = kAttack, .b = 0, .dx = purpose}, 200);
        EXPECT_EQ(DamageToHuts()[0] > 0, purpose == Sim::kForItself)
            << "old replays stay as they were";
    }
}

TEST_F(HeroTest, CastsByItselfOneSlotAtATimeButNotUnderManualControl) {
    // The tiny dash is there because a dash ends the cast lock, so the second slot need not wait
    // long for the first.
    const ZarnHeroSlot leap{.skillId = "LEAP", .dashCells = 0.1f};
    Start({leap, leap});
    RunFrames(*battle, 9);
    EXPECT_EQ(battle->stats.zarnAutoBySlot, (std::array{1, 0, 0, 0}));
    // Both slots are ready from the beginning, yet the second cast comes only in this frame.
    RunFrames(*battle, 1);
    EXPECT_EQ(battle->stats.zarnAutoBySlot, (std::array{1, 1, 0, 0}));
    Send({.type = kControlMode, .slot = 1}, 200);
    EXPECT_EQ(battle->stats.zarnAutoCasts, 2);
    // Both commands are taken up in the same frame, so the first slot is already switched off when
    // he acts by himself again, and only the second one casts.
    battle->ZarnQueueCmd({.type = kAutoCast, .slot = 0, .b = 0});
    Send({.type = kControlMode, .slot = 0});
    EXPECT_EQ(battle->stats.zarnAutoBySlot, (std::array{1, 2, 0, 0}));
    // Casts that he makes by himself are not acknowledged.
    EXPECT_TRUE(battle->zarnAcks.empty());
}

TEST_F(HeroTest, PlansOnlyTheCastsThatAreWorthIt) {
    // The limits are exclusive: a heal is planned at 599 of 1,000 but not at 600, a shield at 849
    // but not at 850. Radius 1 around the first hut reaches no other, while radius 2 reaches the
    // next one, two cells on. A line of 2 falls short of the hut 3 cells away.
    const struct {
        ZarnHeroSlot skill;
        float health;
        // -1 in b means that no target is named, as for himself, a place or a direction. For an
        // ally it is a unit's index, so 0 is the hero.
        std::optional<std::array<int, 3>> aim;  ///< b, gx, dx
    } cases[] = {
        {{.targetMode = SELF, .healPct = 10}, 600, std::nullopt},
        {{.targetMode = SELF, .healPct = 10}, 599, {{-1, 0, 0}}},
        {{.targetMode = SELF, .buffSec = 1, .allyRadius = 5}, 100, std::nullopt},
        {{.targetMode = SELF, .shieldPct = 10}, 849, {{-1, 0, 0}}},
        {{.targetMode = SELF, .allyRadius = 4, .shieldPct = 10, .moveBuffPct = 30},
         850,
         std::nullopt},
        {{.targetMode = TARGET_ALLY}, 500, {{0, 0, 0}}},
        {{.targetMode = TARGET_ENEMY, .radius = 1}, 1000, std::nullopt},
        {{.targetMode = TARGET_ENEMY, .radius = 2}, 1000, {{0, 0, 0}}},
        {{.targetMode = CIRCLE, .radius = 1}, 1000, std::nullopt},
        {{.targetMode = CIRCLE, .castRange = 6, .radius = 4.5f}, 1000, {{-1, 1550, 0}}},
        {{.targetMode = LINE, .lineLength = 2}, 1000, std::nullopt},
        {{.targetMode = LINE, .lineLength = 3}, 1000, {{-1, 0, 1000}}},
    };
    for (const auto& c : cases) {
        // The frame in Start runs with full health; the health that the plan depends on is set
        // only afterwards.
        Start({c.skill});
        TheHero().health = c.health;
        TheHero().moving = true;  // which is no reason for a shield, though it quickens the troop
        TheHero().path.emplace();
        // No further frame is run: the plan is asked for directly and compared before anything is
        // cast.
        const std::optional<ZarnCmd> plan = ZarnAutoPlan(*battle, 0, 0);
        EXPECT_EQ(plan ? std::optional(std::array{plan->b, plan->gx, plan->dx}) : std::nullopt,
                  c.aim)
            << &c - cases;
    }
}

}  // namespace

}  // namespace Orvessa::Keepwright::Samples
