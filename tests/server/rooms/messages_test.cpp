// The messages of the rooms, as both ends read them.
#include <limits>

#include <gtest/gtest.h>

#include "core/files.hpp"
#include "data/json.hpp"
#include "net/wire/rooms/joined.hpp"
#include "net/wire/rooms/requests.hpp"
#include "net/wire/rooms/snapshot.hpp"
#include "server/rooms/chest_match.hpp"
#include "sim/rooms/mp_core.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/core/hex.hpp"
#include "tests/support/server/room_guest.hpp"

namespace Orvessa::Keepwright {
using namespace ZarnMpCore;
namespace {

TEST(RoomMessages, LieOnTheWireFieldByField) {
    Packet packet;
    WriteLayout(packet, RoomInput{.seq = 258, .dx = -1, .dz = 127, .btn = 32});
    EXPECT_EQ(packet.ToArray(), Testing::Hex("02 01 00 00 FF 7F 20"));

    const ZarnMpCore::Mover mover = {.x = 1.5f, .z = -2, .fx = 1, .lck = 7, .sk3 = 420, .dashT = 6};
    Packet snapshot;
    WriteSnapshot(snapshot, {.own = {.tick = 3, .serverMs = 99, .ack = 4, .mover = mover},
                             .entities = {{.ent = 1, .x = 1.5f}, {.ent = 2, .hp = -5}},
                             .names = {{{.ent = 1, .name = "Một"}, {.ent = 2, .account = 9}}}});
    const RoomOwnState own = ReadOwnState(snapshot);
    EXPECT_EQ(own.ack, 4);
    EXPECT_EQ(own.mover, mover);
    EXPECT_EQ(ReadRoomList<RoomEntity>(snapshot).at(1).hp, -5);
    EXPECT_EQ(ReadLayout<RoomObjective>(snapshot).state, MpCodes::CHEST_GONE);
    EXPECT_TRUE(ReadRoomList<RoomEvent>(snapshot).empty());
    EXPECT_TRUE(snapshot.ReadBool());
    EXPECT_EQ(ReadLayouts<RoomName>(snapshot, 2).at(1).account, 9);
    EXPECT_EQ(snapshot.UnreadLength(), 0);
}

TEST(RoomMessages, APlaceThatNoRoomCouldHoldIsRefused) {
    for (const float x :
         {std::numeric_limits<float>::quiet_NaN(), std::numeric_limits<float>::infinity(), 1e9f}) {
        Packet packet;
        WriteSnapshot(packet, {.own = {.mover = {.x = x}}});
        EXPECT_THROW(ReadOwnState(packet), PacketError) << x;
    }
}

RoomArena SmallArena() {
    RoomArena arena{.obstacles = {{{.x = 1, .y = 2, .columns = 1, .rows = 1}}}};
    arena.grid.N = 5;
    arena.grid.B.resize(25);
    arena.grid.B[7] = true;
    return arena;
}

std::optional<RoomArena> Reread(const RoomArena& arena, int bytesCut = 0) {
    Packet packet;
    WriteRoomArena(packet, arena);
    Bytes bytes = packet.ToArray();
    bytes.resize(bytes.size() - bytesCut);
    Packet cut(std::move(bytes));
    return ReadRoomArena(cut);
}

TEST(RoomMessages, AnArenaMustMakeSense) {
    const auto arena = Reread(SmallArena());
    ASSERT_TRUE(arena);
    EXPECT_EQ(arena->grid.B, SmallArena().grid.B);
    EXPECT_EQ(arena->obstacles->at(0).y, 2);
    Packet none;
    EXPECT_FALSE(ReadRoomArena(none));

    EXPECT_THROW(Reread(SmallArena(), 1), PacketError);
    for (const auto& spoil : std::initializer_list<void (*)(RoomArena&)>{
             [](RoomArena& a) { a.grid.N = 0; }, [](RoomArena& a) { a.grid.N = -5; },
             [](RoomArena& a) { a.grid.N = 6; },  // more cells than bits
             [](RoomArena& a) { a.grid.N = 1 << 16; },
             [](RoomArena& a) { a.grid.Off = std::numeric_limits<int>::max(); },
             [](RoomArena& a) { a.grid.Cell = 0.0f; },
             [](RoomArena& a) { a.obstacles->at(0).rows = 1 << 30; }}) {
        RoomArena spoilt = SmallArena();
        spoil(spoilt);
        EXPECT_THROW(Reread(spoilt), PacketError);
    }
}

/// Goes where the arrow points, turns on whoever is near, holds the attack, and seldom thinks of
/// his only skill. He never dashes, and changes his mind twice a second.
class Newcomer {
public:
    explicit Newcomer(std::uint64_t seed) : random_(seed) {}

    Input Think(const Field& field, const RoomHero& hero, const RoomMode& mode) {
        constexpr int kThinkTicks = 15;
        constexpr float kNear = 4.0f;
        constexpr float kArm = 1.8f;
        const RoomHero* foe = field.NearestFoe(hero);
        const float away = foe != nullptr ? Distance(hero.Place(), foe->Place()) : 1e9f;
        if (--ticks_ <= 0) {
            ticks_ = kThinkTicks;
            const BotAim aim = mode.AimOf(field, hero);
            const bool fights = away < kNear && aim.mayChase;
            const MpPoint goal = fights ? foe->Place() : aim.place;
            const bool isThere = Distance(hero.Place(), goal) <= (fights ? kArm : aim.near + 0.2f);
            const MpPoint next =
                field.Grid()->PathStep(hero.Place(), goal, hero.Team()).value_or(goal);
            stick_ = isThere ? MpPoint() : Direction(next - hero.Place());
        }
        std::uint8_t buttons = away < kArm ? Button::kAttack : 0;
        for (int slot = 0; slot < hero.who.KnownSkills(); ++slot) {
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
    static const auto rules = Data::FromJson<RoomRules>(
        Files::ReadText(Testing::ServerTablesFolder() / "rooms.json").value());
    HeroIdentity player{.account = 7};
    player.skills.front().id = "SKILL";
    auto mode =
        std::make_unique<ChestMatch>(RoomKey(), rules.chestMatch, ChestMatch::Kind::Arranged);
    const ChestMatch& match = *mode;
    Room room({.arena = ArenaOf(rules.townArena),
               .mode = std::move(mode),
               .teams = RoomTeams{{player.account, team}}},
              {.seed = seed, .bots = {Testing::RoomBot()}});
    Seat& seat = room.Join(player, /*peer=*/1);
    Newcomer newcomer(seed);
    Outcome outcome;
    int seq = 0;
    do {
        const Field& field = room.TheField();
        const Input input = newcomer.Think(field, *field.Find(seat.ent), room.Mode());
        seat.inputs.Take({.seq = ++seq, .dx = input.dx, .dz = input.dz, .btn = input.btn});
        room.Advance();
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
        const int team = seed % 2;
        const Outcome outcome = PlayFirstMatch(team, seed);
        won += outcome.winner == team ? 1 : 0;
        lost += outcome.winner == 1 - team ? 1 : 0;
        falls += outcome.falls;
    }
    EXPECT_GT(won, kMatches * 35 / 100);
    EXPECT_LT(won, kMatches * 70 / 100);
    EXPECT_GT(lost, 0);
    EXPECT_LT(falls, kMatches * kMinutes * 3);
}

}  // namespace

}  // namespace Orvessa::Keepwright
