// Duels played out without a client.
#include "server/rooms/duel.hpp"

#include <gtest/gtest.h>

#include "server/rooms/rules.hpp"
#include "tests/support/server/room_guest.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::PlayOn;

// Tests take kPeer + 1 for a second link, so that a return over another connection can be told
// from a repeated call on the same one.
constexpr int kPeer = 3;
constexpr int kMinute = Testing::kTicksAMinute;

// One seat a team, a bot after three seconds, and two minutes of grace for a lost player. The
// tests below count on these numbers.
Room OpenDuel(bool inWorld, std::uint64_t seed = 1) {
    NewRoom opened;
    MpPoint centre;
    if (inWorld) {
        opened.arena = ArenaOf({.spawnFromEdge = 6,
                                .obstacles = {{.x = 12, .y = 20, .columns = 2, .rows = 5},
                                              {.x = 31, .y = 20, .columns = 2, .rows = 5}}});
        // The centre has to be read before `opened` is moved into the room. Without a world it
        // stays a default point, as there is no grid to ask.
        centre = {opened.arena->grid.CX, opened.arena->grid.CZ};
    }
    opened.mode =
        std::make_unique<Duel>(centre, RoomMode::Seats{.teamSize = 1, .botAfterSeconds = 3});
    return {std::move(opened),
            {.number = 1, .seed = seed, .graceTicks = 2 * kMinute, .bots = {Testing::RoomBot()}}};
}

/// A dash is the mover's, which stands still without inputs. Being safe in it is not.
TEST(Field, WhoeverDashesAndFallsSilentCanSoonBeHitAgain) {
    Field field(std::nullopt, 1);
    RoomHero& silent = field.Add({}, 0);
    RoomHero& hunter = field.Add({}, 1);
    // The only input that the silent hero ever gives. His mover is stepped no further, so what is
    // left of the dash stays in it, while Advance goes on ticking for the field.
    field.Step(silent, {.btn = ZarnMpCore::Button::kDash});
    // Placed after the dash, which has moved the other hero: one unit to his right and facing
    // left, towards him.
    hunter.mover.x = silent.mover.x + 1.0f;
    hunter.mover.z = silent.mover.z;
    hunter.mover.fx = -1.0f;
    hunter.mover.fz = 0.0f;
    std::map<int, int> events;
    for (int tick = 0; tick < 30; ++tick) {
        field.Step(hunter, {.btn = ZarnMpCore::Button::kAttack});
        field.Advance();
        // The exchange empties the list, so that no event is counted again on the next tick.
        for (const RoomEvent& event : std::exchange(field.events, {})) {
            ++events[event.kind];
        }
    }
    EXPECT_EQ(events[MpCodes::EV_DODGE], 1);
    // Exactly one blow is dodged and the next one lands within the 30 ticks. An evasion tied to
    // the halted dash would never end, and there would be no hit.
    EXPECT_EQ(events[MpCodes::EV_HIT], 1);
}

/// A client that was silent has steps to spend, but its blows keep the pace of the room.
TEST(Field, SeveralInputsATickStrikeNoFasterThanOne) {
    const auto ticksToKill = [](int inputsATick) {
        Field field(std::nullopt, 1);
        RoomHero& hunter = field.Add({}, 0);
        RoomHero& prey = field.Add({}, 1);
        prey.mover.x = hunter.mover.x + 1.0f;
        prey.mover.z = hunter.mover.z;
        int ticks = 0;
        // The limit of 200 ticks ends the loop even if the prey never falls.
        while (!prey.IsDown() && ++ticks < 200) {
            for (int input = 0; input < inputsATick; ++input) {
                // All of the five lowest buttons are held, so neither the attack nor a skill may
                // gain from the extra steps.
                field.Step(hunter, {.btn = 0b11111});
            }
            field.Advance();
        }
        return ticks;
    };
    // The kill must take many blows. If one were enough, the equality below would say nothing
    // about their pace.
    EXPECT_GT(ticksToKill(1), 30);
    EXPECT_EQ(ticksToKill(3), ticksToKill(1));
}

class BotDuel : public testing::TestWithParam<std::tuple<bool, int>> {};

// Range leaves out its end, so seeds 1 to 4 are each played in the open arena and in the world:
// eight duels.
INSTANTIATE_TEST_SUITE_P(, BotDuel, testing::Combine(testing::Bool(), testing::Range(1, 5)));

TEST_P(BotDuel, BothSidesScoreAndNobodyIsStuck) {
    const auto [inWorld, seed] = GetParam();
    Room room = OpenDuel(inWorld, seed);
    Testing::JoinAbsent(room);

    std::map<int, int> events;
    std::map<int, MpPoint> places;
    // Six rounds of half a minute make a duel of three minutes, with a look at every hero after
    // each round.
    for (int halfMinute = 0; halfMinute < 6; ++halfMinute) {
        for (const auto& [kind, count] : PlayOn(room, kMinute / 2)) {
            events[kind] += count;
        }
        for (const RoomHero& hero : room.TheField().heroes) {
            // The exchange hands back the place seen half a minute ago and stores the present one
            // for the next round. In the first round the comparison is with a default point.
            EXPECT_NE(hero.Place(), std::exchange(places[hero.ent], hero.Place()));
        }
    }
    const RoomObjective end = room.Mode().Objective();
    EXPECT_GT(end.score0, 0);
    EXPECT_GT(end.score1, 0);
    // Each point has to come from an extraction and each extraction has to give one point,
    // whichever team made it.
    EXPECT_EQ(events[MpCodes::EV_EXTRACT], end.score0 + end.score1);
    for (const int kind :
         {MpCodes::EV_ATK, MpCodes::EV_SKILL, MpCodes::EV_DASH, MpCodes::EV_HIT, MpCodes::EV_ST,
          MpCodes::EV_DEATH, MpCodes::EV_RESPAWN, MpCodes::EV_PICK, MpCodes::EV_CHEST}) {
        EXPECT_GT(events[kind], 0) << kind;
    }
}

TEST(Duel, RepeatsItselfForTheSameSeed) {
    const auto end = [](int seed) {
        Room room = OpenDuel(false, seed);
        Testing::JoinAbsent(room);
        PlayOn(room, kMinute);
        // The return type is deduced as a value, so the mover is copied out before the room is
        // destroyed.
        return room.TheField().heroes.front().mover;
    };
    EXPECT_EQ(end(1), end(1));
    // Without a difference between seeds, the equality above would also hold for a room that
    // ignores its seed.
    EXPECT_NE(end(1), end(2));
}

TEST(Duel, ABotComesAfterThreeSecondsAndMakesWay) {
    Room room = OpenDuel(false);
    room.Join({.account = 1, .name = "Một"}, kPeer);
    // A second has 30 ticks, so three seconds are 90. After 89 ticks the player is still alone,
    // and after 91 the bot must be there.
    PlayOn(room, 89);
    EXPECT_EQ(room.Seats().size(), 1U);
    PlayOn(room, 2);
    ASSERT_EQ(room.Seats().size(), 2U);

    // A seat held by a bot counts as free. Account 2 takes it over on team 1, and the number of
    // seats stays at two.
    EXPECT_TRUE(room.HasPlaceFor(2));
    const Seat& second = room.Join({.account = 2, .name = "Hai"}, kPeer + 1);
    EXPECT_EQ(room.TeamOf(second), 1);
    EXPECT_EQ(room.Seats().size(), 2U);
    EXPECT_FALSE(room.HasPlaceFor(3));
    // The room is full for strangers, but account 1 has its own seat in it and may always come
    // back to that.
    EXPECT_TRUE(room.HasPlaceFor(1));
}

TEST(Duel, ALostPlayerKeepsItsSeatForAWhile) {
    Room room = OpenDuel(false);
    const int ent = room.Join({.account = 1}, kPeer).ent;
    EXPECT_FALSE(room.Join({.account = 1}, kPeer).resumed);  // it asked twice
    room.LinkLost(kPeer);
    // One minute is inside the grace of two, so the seat is still kept when the player returns
    // over another link.
    PlayOn(room, kMinute);
    const Seat& again = room.Join({.account = 1}, kPeer + 1);
    EXPECT_EQ(again.ent, ent);
    EXPECT_TRUE(again.resumed);
    // The hero is looked up by its number at each call, so the answer is that of the moment and
    // not of the join.
    const auto isSafe = [&] { return !room.TheField().Find(ent)->CanBeHurt(); };
    EXPECT_TRUE(isSafe()) << "his scene still loads";
    PlayOn(room, ToTicks(6));
    EXPECT_FALSE(isSafe());
    room.LinkLost(kPeer + 1);
    // Only a long absence earns new protection. Otherwise a player could become unhurtable at will
    // by dropping the link for a second.
    PlayOn(room, ToTicks(1));
    room.Join({.account = 1}, kPeer + 1);
    EXPECT_FALSE(isSafe()) << "after a moment away";

    room.LinkLost(kPeer + 1);
    // The grace includes its last tick: after exactly two minutes the room is still kept, and one
    // tick more gives it up.
    PlayOn(room, 2 * kMinute);
    EXPECT_FALSE(room.IsAbandoned());
    PlayOn(room, 1);
    EXPECT_TRUE(room.IsAbandoned());
}

TEST(Duel, KnowsWhomAPlayerHasLocked) {
    Room room = OpenDuel(false);
    Seat& seat = room.Join({.account = 1}, kPeer);
    // The command goes straight to the room and not through the queue of the seat, so it works
    // without a tick.
    room.Command(seat, {.operation = MpCodes::CMD_LOCK, .value = 2});
    EXPECT_EQ(room.TheField().heroes.front().lock, 2);
}

TEST(Duel, TakesAFewOrdersATickAndForgetsThoseOfALostPlayer) {
    Room room = OpenDuel(false);
    Seat& seat = room.Join({.account = 1}, kPeer);
    // The reference is used across later ticks and a rejoin, so the hero must keep its place in
    // memory while others are added.
    const int& lock = room.TheField().heroes.front().lock;
    // Each order locks its own number, so the lock tells how many orders have been carried out.
    for (int order = 1; order <= 2000; ++order) {
        seat.commands.Take({.operation = MpCodes::CMD_LOCK, .value = order});
    }
    PlayOn(room, 1);
    EXPECT_EQ(lock, CommandQueue::kMostATick);
    PlayOn(room, 1);
    EXPECT_EQ(lock, 2 * CommandQueue::kMostATick);
    // Thousands of orders still wait here. After the return 200 ticks would carry out many of
    // them, so an unchanged lock shows that the queue was emptied.
    room.LinkLost(kPeer);
    PlayOn(room, 1);
    room.Join({.account = 1}, kPeer + 1);
    PlayOn(room, 200);
    EXPECT_EQ(lock, 2 * CommandQueue::kMostATick);
}

TEST(Duel, PlaysThreeInputsATickAndNoSkillThatThePlayerLacks) {
    Room room = OpenDuel(false);
    HeroIdentity who{.account = 1};
    // Only slot 0 is filled. The inputs below press slot 3, which this player does not have,
    // except for the last one.
    who.skills[0].id = "SKILL";
    room.Join(who, kPeer);
    // A minute of silence saves up steps, and still no more than three inputs may be played in one
    // tick.
    PlayOn(room, kMinute);
    for (int seq = 1; seq <= 30; ++seq) {
        room.SeatOf(1)->inputs.Take(
            {.seq = seq, .btn = ZarnMpCore::Button::Skill(seq == 30 ? 0 : 3)});
    }
    EXPECT_EQ(PlayOn(room, 1)[MpCodes::EV_SKILL], 0);
    EXPECT_EQ(room.SeatOf(1)->inputs.LastApplied(), 3);
    // Three inputs a tick need ten ticks for thirty. The first tick plays 1 to 3, and the nine
    // after it reach input 30, the only one with a skill that he knows.
    EXPECT_EQ(PlayOn(room, 9)[MpCodes::EV_SKILL], 1);
}

TEST(InputQueue, FloodingGainsNoSteps) {
    InputQueue queue;
    const auto stepsIn = [&](int ticks) {
        int steps = 0;
        for (int tick = 0; tick < ticks; ++tick) {
            queue.EarnStep();
            // Next gives nothing once the queue is empty or its steps are spent, so this takes all
            // that the tick allows.
            while (queue.Next()) {
                ++steps;
            }
        }
        return steps;
    };
    stepsIn(100);  // a silent player saves up
    for (int seq = 1; seq <= 1000; ++seq) {
        queue.Take({.seq = seq});
        // The same number arrives twice, and the second must not count as another input.
        queue.Take({.seq = seq});
    }
    // What waits beyond the saved steps is skipped.
    EXPECT_EQ(stepsIn(10), 30);
}

TEST(InputQueue, IsPromptAgainAfterALongHaltOfTheLink) {
    InputQueue queue;
    int sent = 0;
    int applied = 0;
    const auto tick = [&](int arriving) {
        for (int i = 0; i < arriving; ++i) {
            queue.Take({.seq = ++sent});
        }
        queue.EarnStep();
        while (queue.Next()) {
            ++applied;
        }
    };
    for (int i = 0; i < 50; ++i) {  // a slow frame brings its inputs together
        // Three inputs come on every third tick, just as many as the steps earned meanwhile. The
        // 16 bursts bring 48 inputs and none may be lost.
        tick(i % 3 == 2 ? 3 : 0);
    }
    EXPECT_EQ(applied, sent);

    for (int i = 0; i < 60; ++i) {
        tick(0);
    }
    tick(60);
    tick(1);
    // The last applied number is compared and not the count, since older inputs may be skipped to
    // catch up. Here it is 48 + 60 + 1 = 109, right after the burst.
    EXPECT_EQ(queue.LastApplied(), sent);
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
