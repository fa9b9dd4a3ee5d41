// The charged crescent in a raid of the whole game, against the server.
#include <gmock/gmock.h>

#include "effects/numbers/float_text.hpp"
#include "engine/scene/registry.hpp"
#include "heroes/crescent/crescent_log.hpp"
#include "heroes/figure/char_3d.hpp"
#include "tests/app/hero_control_test.hpp"
#include "tests/support/core/log_capture.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;

// Brings the hero beside a building with the crescent ready, and casts it by key. CastAt stops
// between the blow in the simulation and the wave on screen, which is the gap in which the tests
// look for numbers.
class HeroCrescent : public HeroControl {
protected:
    // Sets slot, which PressKey and CastAt rely on, so it has to run before either of them.
    void AwaitCrescent() {
        slot = SlotWith(Data::ZarnTarget::LINE);
        ASSERT_TRUE(Hud().controls.casts.Sk24Slot(slot));
        FightUntil([&] { return ZARN_CombatHud::TestState(slot) == BtnState::READY; });
    }

    /// Leaves the hero standing near it with the crescent ready. The building outlasts any blow.
    Sim::Building& WalkUpToABuilding() {
        TakeTheField();
        const auto gap = [](const Sim::Building& building) {
            const Vec2 centre = Combat::ToVec(building.worldCenterPosition);
            // A destroyed building counts as 999 away, so the nearest is one that still stands as
            // long as there is any.
            return building.health > 0 ? Distance(centre, Combat::ToVec(Hero().position)) : 999;
        };
        auto& buildings = Raid().Sim()->_buildings;
        const auto nearest = [&] { return std::ranges::min_element(buildings, {}, gap); };
        // He is set to fight by himself so that he walks to an enemy of his own accord. Within 4.5
        // of one he is taken back under manual control, and the crescent is left for the test to
        // throw.
        Hud().controls.link.send({.type = Data::ZarnCmdType::kControlMode, .slot = 0});
        FightUntil([&] { return gap(*nearest()) < 4.5f; });
        Sim::Building& enemy = *nearest();
        enemy.health = 1e6f;
        Hud().controls.link.send({.type = Data::ZarnCmdType::kControlMode, .slot = 1});
        AwaitCrescent();
        RunFor(1.5f);
        LookAt(Int2(Combat::ToVec(Hero().position)), 5);
        return enemy;
    }

    /// Until the simulation has landed it, which is before the wave leaves.
    void CastAt(const Sim::Building& enemy) {
        const Combat::HeroSkillShow& skills = Hud().castPresenter.heroSkills;
        const Combat::CommandCounters& counters = Hud().controls.casts.counters;
        const int confirmed = skills.sk24HitLists;
        MoveMouse(Combat::BattleToScreen(Combat::ToVec(enemy.worldCenterPosition)));
        PressKey();
        EXPECT_TRUE(RootsTheHero()) << "it winds up before any answer";
        // Both counters are compared with 0 and not with an earlier value, so this must be the
        // first cast of the raid.
        FightUntil([&] { return counters.castsSent > 0; });
        Await([&] { return counters.acksOk > 0; });
        FightUntil([&] { return skills.sk24HitLists > confirmed; });
    }

    void PressKey() const {
        SetKey(Key::Digit1 + slot, true);
        SetKey(Key::Digit1 + slot, false);
    }

    static bool RootsTheHero() { return Hud().controls.link.motion().Sk24MoveLocked; }

    int slot = 0;
};

TEST_F(HeroCrescent, AKeyThrowsItAndItsNumberWaitsForTheWave) {
    const LogCapture log;
    CastAt(WalkUpToABuilding());
    const int impacts = CrescentStats::Sk24Impacts;
    EXPECT_THAT(FindAll<ZARN_FloatText>(), testing::IsEmpty());
    Photograph("crescent_raid_0");
    // Each round checks that no number is up before it runs a frame, and the loop ends with the
    // impact. The limit of 100 frames keeps a wave that never arrives from hanging the test.
    for (int frame = 0; frame < 100 && CrescentStats::Sk24Impacts == impacts; ++frame) {
        EXPECT_THAT(FindAll<ZARN_FloatText>(), testing::IsEmpty());
        RunFrames();
    }
    EXPECT_THAT(FindAll<ZARN_FloatText>(), testing::Not(testing::IsEmpty()));
    Photograph("crescent_raid_1");
    RunFor(0.15f);
    Photograph("crescent_raid_2");
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

TEST_F(HeroCrescent, AKillingOneShowsItsNumberWhereTheBuildingStood) {
    Sim::Building& enemy = WalkUpToABuilding();
    // This undoes the great health that WalkUpToABuilding gave it, so that the blow kills.
    enemy.health = 1;
    const int hits = Hud().castPresenter.heroSkills.sk24HitTargets;
    CastAt(enemy);
    ASSERT_LE(enemy.health, 0);
    // The wave may strike several at once, so the numbers expected are as many as the simulation's
    // last hits.
    const int targets = Count(Raid().Sim()->zarnLastHits);
    EXPECT_EQ(Hud().castPresenter.heroSkills.sk24HitTargets, hits + targets);
    EXPECT_TRUE(RunUntil([&] { return Count(FindAll<ZARN_FloatText>()) == targets; }, 1.5f));
    Photograph("crescent_raid_kill");
}

TEST_F(HeroCrescent, ARefusalEndsTheWindUpAndPressesOnTheWayAreMerged) {
    TakeTheField();
    AwaitCrescent();
    Combat::CastChannel& casts = Hud().controls.casts;
    std::vector<Data::ZarnCmd> withheld;
    // Commands are caught here instead of being sent, and numbered from 900. Two presses must
    // leave only one, so the refusal below names 900.
    const auto send = std::exchange(Hud().controls.link.send, [&](Data::ZarnCmd command) {
        command.seq = 900 + Count(withheld);
        return withheld.emplace_back(command).seq;
    });
    PressKey();
    PressKey();
    ASSERT_EQ(Count(withheld), 1);
    EXPECT_EQ(casts.sk24Coalesced, 1);
    casts.OnCmdsSent(1, withheld);
    RunFor(0.3f);
    EXPECT_TRUE(RootsTheHero());

    casts.OnServerAck({.sequence = 900, .slot = slot, .reason = Battle::ZARN_REJ_CONTROLLED});
    EXPECT_FALSE(RootsTheHero());
    RunFor(0.3f);
    EXPECT_FALSE(ZARN_Char3D::Hero()->Rig().action.Sk24Active());
    // The replacement refers to the local withheld, so the real sender has to be back before this
    // test ends.
    Hud().controls.link.send = send;
}

}  // namespace
}  // namespace Orvessa::Keepwright
