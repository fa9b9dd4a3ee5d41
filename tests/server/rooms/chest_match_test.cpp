// 3v3 matches played out by bots.
#include "server/rooms/chest_match.hpp"

#include <gtest/gtest.h>

#include "core/files.hpp"
#include "data/json.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/server/room_guest.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Kind = ChestMatch::Kind;
using Testing::kTicksAMinute;
using Testing::PlayOn;

/// The rules that are shipped.
const RoomRules& Shipped() {
    // Parsed on the first call and kept until the program ends, so every match can share the
    // returned reference.
    static const auto rules = Data::FromJson<RoomRules>(
        Files::ReadText(Testing::ServerTablesFolder() / "rooms.json").value());
    return rules;
}

// A room with a ChestMatch as its mode. The room owns the mode through a unique_ptr, and mode_
// only borrows it to read its state, so it holds good just as long as the room does.
class MatchRoom {
public:
    // Order matters here: mode_ is declared before room, so it is set before the room takes the
    // mode over. The grace of 60 minutes outlasts the longest test, whose four calls of PlayUntil
    // play 40 minutes at most.
    MatchRoom(Kind kind, bool inWorld, std::uint64_t seed = 1)
        : mode_(new ChestMatch(RoomKey(), Shipped().chestMatch, kind)),
          room({.arena = inWorld ? std::optional(ArenaOf(Shipped().townArena)) : std::nullopt,
                .mode = std::unique_ptr<RoomMode>(mode_)},
               {.seed = seed, .graceTicks = 60 * kTicksAMinute, .bots = {Testing::RoomBot()}}) {
        Testing::JoinAbsent(room);
    }

    ChestMatchState State() const { return mode_->State(); }

    /// Plays on until that phase, for ten minutes at most.
    void PlayUntil(ChestMatchState::Phase phase) {
        // The phase is checked before each tick, so nothing is played if it is already reached.
        // Running out of time is no failure here; the caller's next expectations have to show it.
        for (int i = 0; i < 10 * kTicksAMinute && State().taPhase != phase; ++i) {
            PlayOn(room, 1);
            // Checked after every single tick, since two carriers at once might last no longer
            // than that.
            EXPECT_LE(std::ranges::count_if(room.TheField().heroes,
                                            [](const RoomHero& hero) { return hero.mover.carry; }),
                      1);
        }
    }

private:
    ChestMatch* mode_;

public:
    Room room;
};

class BotMatch : public testing::TestWithParam<std::tuple<bool, int>> {};

// Range leaves out its end, so seeds 1 to 6, each with and without the arena, make 12 matches.
INSTANTIATE_TEST_SUITE_P(, BotMatch, testing::Combine(testing::Bool(), testing::Range(1, 7)));

TEST_P(BotMatch, BothTeamsTakeChestsAndTheSecondAttackDecides) {
    const auto [inWorld, seed] = GetParam();
    MatchRoom match(Kind::Open, inWorld, seed);
    PlayOn(match.room, 1);
    EXPECT_EQ(match.State().taPhase, ChestMatchState::PREPARING);
    EXPECT_EQ(match.State().taRound, 1);
    // Teams are 0 and 1, so 1 - first is the other one.
    const int first = match.State().taAtt;

    match.PlayUntil(ChestMatchState::SWAPPING);
    EXPECT_EQ(match.room.Seats().size(), 6U);
    // Read between the attacks, as the mark that the second one has to beat.
    const int taken = match.State().taR1;
    EXPECT_GT(taken, 0);

    match.PlayUntil(ChestMatchState::PREPARING);
    EXPECT_EQ(match.State().taRound, 2);
    EXPECT_EQ(match.State().taAtt, 1 - first);
    match.PlayUntil(ChestMatchState::OVER);
    const RoomObjective end = match.room.Mode().Objective();
    // The second attackers are team 1 - first, so their score is score1 if team 0 began.
    const int answered = first == 0 ? end.score1 : end.score0;
    EXPECT_GT(answered, 0);
    // One chest more than the first attack decides the match: after 2 taken, the answer can be 3
    // but not 4.
    EXPECT_LE(answered, taken + 1);
    // With first = 0 and taken = 2, an answer of 3 gives team 1, 2 gives a draw and 1 gives team
    // 0.
    const int winner = answered > taken    ? 1 - first
                       : answered == taken ? ChestMatchState::kDraw
                                           : first;
    EXPECT_EQ(match.State().taWin, winner);

    // The same room goes on to another match, which must not inherit the score.
    match.PlayUntil(ChestMatchState::PREPARING);
    EXPECT_EQ(match.room.Mode().Objective().score0, 0);
}

TEST(ChestMatch, BotsLeaveAloneWhoeverCannotBeHurt) {
    // The round without a shield proves that the bot would strike from here, so its silence in the
    // other round is due to the shield.
    for (const bool isShielded : {false, true}) {
        Field field(std::nullopt, /*seed=*/1);
        const RoomHero& bot = field.Add(Testing::RoomBot(), 0);
        RoomHero& foe = field.Add(Testing::RoomBot(), 1);
        foe.mover.x = bot.mover.x;
        foe.mover.z = bot.mover.z;
        foe.shieldedTicks = isShielded ? kTicksAMinute : 0;
        Bot mind;
        int presses = 0;
        for (int i = 0; i < kTicksAMinute; ++i) {
            // The input is only counted and never stepped, so both heroes stay on the same spot
            // for the whole minute.
            presses += mind.Think(field, bot, {.place = bot.Place()}).btn != 0 ? 1 : 0;
        }
        EXPECT_EQ(presses == 0, isShielded);
    }
}

/// The carrier stands still, as one does who fights back.
TEST(ChestMatch, BotsHuntACarrierWithoutRunningIntoHim) {
    Field field(std::nullopt, /*seed=*/1);
    RoomHero& carrier = field.Add(Testing::RoomBot(), 0);
    RoomHero& hunter = field.Add(Testing::RoomBot(), 1);
    carrier.mover.x = 0.0f;
    // Laid at the carrier's own feet, after he was moved, so he can take it without a step.
    Chest chest(carrier.Place());
    while (!carrier.mover.carry) {
        chest.Advance(field);
    }
    Bot mind;
    float nearest = 1e9f;
    for (int tick = 0; tick < kTicksAMinute; ++tick) {
        // Asked anew each tick, but only the hunter is stepped; the carrier stays where he took
        // the chest.
        const BotAim aim = chest.AimOf(field, hunter);
        ZarnMpCore::Step(hunter.mover, mind.Think(field, hunter, aim), nullptr);
        nearest = std::min(nearest, Distance(hunter.Place(), carrier.Place()));
    }
    // The minimum over the whole minute serves both bounds: he never came closer than 0.8, yet
    // came within 2 at least once.
    EXPECT_GT(nearest, 0.8f);
    EXPECT_LT(nearest, 2.0f) << "a blow's reach";
}

/// At full pace he would run and stand by turns.
TEST(ChestMatch, AGuardWalksAsSlowlyAsTheCarrier) {
    using namespace ZarnMpCore;
    // The way a carrier covers in one tick.
    constexpr float kStep = SPEED * CARRY_MUL * DT;
    Field field(std::nullopt, /*seed=*/1);
    RoomHero& carrier = field.Add(Testing::RoomBot(), 0);
    RoomHero& guard = field.Add(Testing::RoomBot(), 0);
    carrier.mover.z = guard.mover.z = 2.7f;  // past the rocks
    // Starts 4 m behind, outside the 2.5 m he is asked to keep, so he has to catch up first.
    guard.mover.x = carrier.mover.x - 4.0f;
    Bot mind;
    for (int tick = 0; tick < 100; ++tick) {
        carrier.mover.x += kStep;
        const MpPoint before = guard.Place();
        Step(guard.mover, mind.Think(field, guard, {.place = carrier.Place(), .near = 2.5f}),
             nullptr);
        // The ticks up to 60 are left for catching up.
        if (tick > 60) {
            // Measured tick by tick, because running and standing by turns could give the right
            // pace on average.
            EXPECT_NEAR(Distance(guard.Place(), before), kStep, 0.1f * kStep) << tick;
        }
    }
}

/// A chest that was just dropped cannot be taken yet.
TEST(ChestMatch, WhoeverWaitsAtAPlaceStandsStill) {
    Field field(std::nullopt, /*seed=*/1);
    RoomHero& hero = field.Add(Testing::RoomBot(), 0);
    const MpPoint chest = hero.Place() + MpPoint{2.0f, 0.0f};
    Bot mind;
    for (int tick = 0; tick < 100; ++tick) {
        const ZarnMpCore::Mover before = hero.mover;
        ZarnMpCore::Step(hero.mover, mind.Think(field, hero, {.place = chest}), nullptr);
        if (tick > 40) {
            // The whole mover is compared, not just its place.
            EXPECT_EQ(hero.mover, before) << tick;
        }
    }
    // Without this, a bot that never set out would pass as well.
    EXPECT_LT(Distance(hero.Place(), chest), 0.3f);
}

/// A foe there strikes the guard with skills that reach far.
TEST(ChestMatch, AGuardGoesForAFoeFiveMetresAway) {
    Field field(std::nullopt, /*seed=*/1);
    RoomHero& guard = field.Add(Testing::RoomBot(), 0);
    RoomHero& foe = field.Add(Testing::RoomBot(), 1);
    guard.mover.x = guard.mover.z = 0.0f;
    foe.mover.x = 5.0f;
    foe.mover.z = 0.0f;
    Bot mind;
    float farthest = 0.0f;
    for (int tick = 0; tick < kTicksAMinute; ++tick) {
        const BotAim aim{.place = {}, .near = 2.5f};
        ZarnMpCore::Step(guard.mover, mind.Think(field, guard, aim), nullptr);
        farthest = std::max(farthest, guard.Place().x);
    }
    // Past the 2.5 m allowed around his post, so merely guarding it would not bring him here.
    EXPECT_GT(farthest, 3.0f);
}

/// They may run into each other, but not stand or walk on like that.
TEST(ChestMatch, BotsOfATeamSoonStepOutOfEachOther) {
    constexpr float kInside = 0.5f;
    // Four seconds, in ticks.
    constexpr int kSoon = 4 * kTicksAMinute / 60;
    for (const bool inWorld : {false, true}) {
        MatchRoom match(Kind::Open, inWorld);
        std::map<std::pair<int, int>, int> ticksInside;
        for (int tick = 0; tick < 4 * kTicksAMinute; ++tick) {
            PlayOn(match.room, 1);
            const auto& heroes = match.room.TheField().heroes;
            for (const RoomHero& hero : heroes) {
                for (const RoomHero& mate : heroes) {
                    // Comparing ent takes each pair once and leaves out a hero paired with
                    // himself.
                    const bool isInside = hero.ent < mate.ent && hero.Team() == mate.Team() &&
                                          !hero.IsDown() && !mate.IsDown() &&
                                          Distance(hero.Place(), mate.Place()) < kInside;
                    int& ticks = ticksInside[{hero.ent, mate.ent}];
                    // Any tick apart, or with one of them down, starts the count again, so only an
                    // unbroken stretch counts.
                    ticks = isInside ? ticks + 1 : 0;
                    ASSERT_LT(ticks, kSoon) << inWorld << ", tick " << tick;
                }
            }
        }
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
