// The messages of the rooms, as both ends read them.
#include <limits>

#include <gtest/gtest.h>

#include "net/wire/rooms/joined.hpp"
#include "net/wire/rooms/requests.hpp"
#include "net/wire/rooms/snapshot.hpp"
#include "tests/support/core/hex.hpp"

namespace Orvessa::Keepwright {
namespace {

TEST(RoomMessages, LieOnTheWireFieldByField) {
    Packet packet;
    WriteLayout(packet, RoomInput{.seq = 258, .dx = -1, .dz = 127, .btn = 32});
    // The lowest byte comes first: 258 is 0x0102 and is sent as 02 01 00 00. Then follow one byte
    // each for -1 (FF), 127 (7F) and 32 (20).
    EXPECT_EQ(packet.ToArray(), Testing::Hex("02 01 00 00 FF 7F 20"));

    const ZarnMpCore::Mover mover = {.x = 1.5f, .z = -2, .fx = 1, .lck = 7, .sk3 = 420, .dashT = 6};
    Packet snapshot;
    WriteSnapshot(snapshot, {.own = {.tick = 3, .serverMs = 99, .ack = 4, .mover = mover},
                             .entities = {{.ent = 1, .x = 1.5f}, {.ent = 2, .hp = -5}},
                             .names = {{{.ent = 1, .name = "Một"}, {.ent = 2, .account = 9}}}});
    // The parts carry no labels and must be read in the order in which they were written: own
    // state, entities, objective, events, names.
    const RoomOwnState own = ReadOwnState(snapshot);
    EXPECT_EQ(own.ack, 4);
    EXPECT_EQ(own.mover, mover);
    EXPECT_EQ(ReadRoomList<RoomEntity>(snapshot).at(1).hp, -5);
    // The objective was not set above, so this is the state that a default one has after the
    // journey.
    EXPECT_EQ(ReadLayout<RoomObjective>(snapshot).state, MpCodes::CHEST_GONE);
    EXPECT_TRUE(ReadRoomList<RoomEvent>(snapshot).empty());
    // A flag tells whether names follow. They bring no count of their own, as there is one for
    // each entity, hence the 2 below.
    EXPECT_TRUE(snapshot.ReadBool());
    EXPECT_EQ(ReadLayouts<RoomName>(snapshot, 2).at(1).account, 9);
    EXPECT_EQ(snapshot.UnreadLength(), 0);
}

TEST(RoomMessages, APlaceThatNoRoomCouldHoldIsRefused) {
    // Each limit needs its own case: NaN slips through plain comparisons, and 1e9 is finite but
    // far outside.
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
    // The cell of the obstacle: x * N + y = 1 * 5 + 2 = 7. Grid and obstacles agree, so each case
    // below is wrong in one thing only.
    arena.grid.B[7] = true;
    return arena;
}

// Writes the arena, cuts bytes off the end if asked, and reads back the rest. The errors of the
// reader pass through to the caller.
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
    // A packet with nothing left means a room without an arena and is no error, whereas an arena
    // that breaks off is one.
    EXPECT_FALSE(ReadRoomArena(none));

    EXPECT_THROW(Reread(SmallArena(), 1), PacketError);
    for (const auto& spoil : std::initializer_list<void (*)(RoomArena&)>{
             [](RoomArena& a) { a.grid.N = 0; }, [](RoomArena& a) { a.grid.N = -5; },
             [](RoomArena& a) { a.grid.N = 6; },  // more cells than bits
             [](RoomArena& a) { a.grid.N = 1 << 16; },
             [](RoomArena& a) { a.grid.Off = std::numeric_limits<int>::max(); },
             [](RoomArena& a) { a.grid.Cell = 0.0f; },
             [](RoomArena& a) { a.obstacles->at(0).rows = 1 << 30; }}) {
        // Spoilt from a new arena each time, so that no case hides behind the one before.
        RoomArena spoilt = SmallArena();
        spoil(spoilt);
        EXPECT_THROW(Reread(spoilt), PacketError);
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
