// What a newcomer finds in his first matches.
#include <gtest/gtest.h>

#include "core/files.hpp"
#include "data/json.hpp"
#include "server/rooms/chest_match.hpp"
#include "sim/rooms/mp_core.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/server/room_guest.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using namespace ZarnMpCore;

/// Goes where the arrow points, turns on whoever is near, holds the attack, and seldom thinks of
/// his only skill. He never dashes, and changes his mind twice a second.
class Newcomer {
public:
    explicit Newcomer(std::uint64_t seed) : random_(seed) {}

    // Called once a tick. The direction is chosen on every 15th call and kept in `stick_` between,
    // while the buttons are decided each time.
    Input Think(const Field& field, const RoomHero& hero, const RoomMode& mode) {
        constexpr int kThinkTicks = 15;
        constexpr float kNear = 4.0f;
        constexpr float kArm = 1.8f;
        const RoomHero* foe = field.NearestFoe(hero);
        // Without a foe the distance is huge, so `fights` is false and `foe` is not touched below.
        // Attack and skills fail their tests of reach in the same way.
        const float away = foe != nullptr ? Distance(hero.Place(), foe->Place()) : 1e9f;
        // The counter starts at zero, so the very first call already chooses a direction.
        if (--ticks_ <= 0) {
            ticks_ = kThinkTicks;
            const BotAim aim = mode.AimOf(field, hero);
            // A mode can forbid the chase. He then goes on to the goal, though he still strikes at
            // whoever is within his arm.
            const bool fights = away < kNear && aim.mayChase;
            const MpPoint goal = fights ? foe->Place() : aim.place;
            const bool isThere = Distance(hero.Place(), goal) <= (fights ? kArm : aim.near + 0.2f);
            // The next point on the way round the walls, or the goal itself if the grid gives
            // none. The field must have a grid.
            const MpPoint next =
                field.Grid()->PathStep(hero.Place(), goal, hero.Team()).value_or(goal);
            stick_ = isThere ? MpPoint() : Direction(next - hero.Place());
        }
        std::uint8_t buttons = away < kArm ? Button::kAttack : 0;
        for (int slot = 0; slot < hero.who.KnownSkills(); ++slot) {
            // The chance is drawn only with a foe in reach. At 2 percent a tick he presses a ready
            // skill about once in 50 ticks.
            if (away < SafeReachOf(slot) && random_.Chance(0.02f)) {
                buttons |= Button::Skill(slot);
            }
        }
        return PushStick(stick_, buttons);
    }

private:
    Random random_;
    int ticks_ = 0;
    MpPoint stick_;
};

struct Outcome {
    int winner = 0;  ///< a team, or `kDraw`
    int falls = 0;   ///< his own
};

Outcome PlayFirstMatch(int team, std::uint64_t seed) {
    // Read once and shared by all the matches. A missing file fails in `value()`.
    static const auto rules = Data::FromJson<RoomRules>(
        Files::ReadText(Testing::ServerTablesFolder() / "rooms.json").value());
    HeroIdentity player{.account = 7};
    player.skills.front().id = "SKILL";
    auto mode =
        std::make_unique<ChestMatch>(RoomKey(), rules.chestMatch, ChestMatch::Kind::Arranged);
    // Taken before the mode is moved into the room. The match itself stays where it is and lives
    // as long as the room.
    const ChestMatch& match = *mode;
    Room room({.arena = ArenaOf(rules.townArena),
               .mode = std::move(mode),
               .teams = RoomTeams{{player.account, team}}},
              {.seed = seed, .bots = {Testing::RoomBot()}});
    Seat& seat = room.Join(player, /*peer=*/1);
    Newcomer newcomer(seed);
    Outcome outcome;
    int seq = 0;
    // The phase is looked at only after a tick has been played, so at least one always is.
    do {
        const Field& field = room.TheField();
        // He decides on what the last tick left, and his input is queued before the room advances,
        // so that this same tick can use it.
        const Input input = newcomer.Think(field, *field.Find(seat.ent), room.Mode());
        seat.inputs.Take({.seq = ++seq, .dx = input.dx, .dz = input.dz, .btn = input.btn});
        room.Advance();
        // `field` refers to the living field, so these are the events of the tick just played.
        // They have to be counted before the next one.
        for (const RoomEvent& event : field.events) {
            outcome.falls += event.kind == MpCodes::EV_DEATH && event.target == seat.ent ? 1 : 0;
        }
    } while (match.State().taPhase != ChestMatchState::OVER);
    outcome.winner = match.State().taWin;
    return outcome;
}

/// The bots know no more skills than he does, and are as slow.
TEST(Newcomer, WinsAboutHalfOfHisFirstMatches) {
    constexpr int kMatches = 40;
    constexpr int kMinutes = 5;
    int won = 0;
    int lost = 0;
    int falls = 0;
    for (int seed = 1; seed <= kMatches; ++seed) {
        // He plays twenty matches on each side, so an advantage of one side cannot decide the
        // result.
        const int team = seed % 2;
        const Outcome outcome = PlayFirstMatch(team, seed);
        won += outcome.winner == team ? 1 : 0;
        // A draw is neither won nor lost, so the two counts need not add up to the matches.
        lost += outcome.winner == 1 - team ? 1 : 0;
        falls += outcome.falls;
    }
    // More than 14 and fewer than 28 of the 40, so 15 to 27 wins will pass.
    EXPECT_GT(won, kMatches * 35 / 100);
    EXPECT_LT(won, kMatches * 70 / 100);
    EXPECT_GT(lost, 0);
    // 40 * 5 * 3 = 600 falls in all, which is under three a minute for matches of five minutes.
    EXPECT_LT(falls, kMatches * kMinutes * 3);
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
