/*
 * Checks which clock fight time follows: the battle's steps while they come, then game time, and
 * plain time once a room is open. Each stage measures the difference from a reading taken before
 * it.
 */
#include "stage/fight_time.hpp"

#include "core/clock.hpp"
#include "engine/scene/time.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/room.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Keepwright {
namespace {

using FightTime = Testing::SceneTest;

TEST_F(FightTime, RunsWithTheStepsOfABattleAndGoesOnWithoutThem) {
    const std::shared_ptr<Battle> battle =
        Samples::StartBattle({Samples::House(Data::BuildingID::townhall, 20, 20)});
    Stage::ShowBattle({.battle = battle});
    const auto passed = [before = Stage::FightTime()] { return Stage::FightTime() - before; };

    // Ten frames a second: the battle takes one step of 0.05 s in each.
    for (int frame = 0; frame < 20; ++frame) {
        // RunFrames adds the remaining kFrameSeconds, which makes a frame of 0.1 s.
        Clock::Advance(0.1 - kFrameSeconds);
        RunFrames();
        battle->ExecuteFrame();
        Stage::FightTime();
    }
    // Twenty steps of 0.05 s make 1 s, although the clock has gone on by 2.
    EXPECT_NEAR(passed(), 1, 0.01f);

    RunFor(1);  // the battle is over
    EXPECT_NEAR(passed(), 2, 0.05f);

    Time::SetScale(0.45f);
    const float inTheRaid = passed();
    RunFor(1);
    EXPECT_NEAR(passed() - inTheRaid, 0.45f, 0.05f);
    Stage::room.isOpen = true;
    const float inTheRoom = Stage::FightTime();
    RunFor(1);
    // The scale is still 0.45, but with the room open it no longer slows fight time.
    EXPECT_NEAR(Stage::FightTime() - inTheRoom, 1, 0.05f);
}

}  // namespace
}  // namespace Orvessa::Keepwright
