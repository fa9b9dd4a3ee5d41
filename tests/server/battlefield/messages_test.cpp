// The messages of the battlefield, as both ends read them.
#include <limits>

#include <gtest/gtest.h>

#include "net/wire/battlefield/map.hpp"
#include "net/wire/battlefield/tail.hpp"
#include "tests/support/core/hex.hpp"

namespace Orvessa::Keepwright {
namespace {

// A map 8 by 8 that a reader must accept. Of its gate cells only 9 lies on such a grid; 9999 and
// -1 are there to be passed over.
BfMap SmallMap() {
    BfMap map{.bfSize = 10, .bfL = 8.0f, .bfW = 8.0f, .bfMatchS = 900};
    map.bfGates = {{.cell = 9, .owner = 1}, {.cell = 9999, .owner = 1}, {.cell = -1, .owner = 2}};
    map.structures = {{.id = 4, .kind = BfCodes::BB_GATE, .place = {1.5f, 1.5f}, .r = 1.0f},
                      {.id = 5}};  // without a footprint, which others may send
    map.bfLanes[5] = {{1.0f, 2.0f}, {3.0f, 4.0f}};
    map.bfClumps = {{.x = -2, .z = 3, .width = 1, .depth = 0}};
    map.camps[1].bfGenPost = {7.0f, 8.0f};
    return map;
}

// Sends a map through its bytes and back, with bytesCut of them missing at the end. What is read
// must use up the packet, so a field written but not read is noticed.
BfMap Reread(const BfMap& map, int bytesCut = 0) {
    Packet packet;
    WriteBfMap(packet, map);
    Bytes bytes = packet.ToArray();
    bytes.resize(bytes.size() - bytesCut);
    Packet cut(std::move(bytes));
    BfMap read = ReadBfMap(cut);
    EXPECT_EQ(cut.UnreadLength(), 0);
    return read;
}

TEST(BattlefieldMessages, TheMapKeepsWhatItSays) {
    const BfMap map = Reread(SmallMap());
    EXPECT_EQ(map.bfSize, 10);
    EXPECT_EQ(map.structures.at(0).place, (MpPoint{1.5f, 1.5f}));
    EXPECT_EQ(map.bfLanes[BfMap::LaneOf(1, 2)], (BfRoute{{1.0f, 2.0f}, {3.0f, 4.0f}}));
    EXPECT_EQ(map.bfClumps.at(0).x, -2);
    EXPECT_EQ(map.camps[1].bfGenPost, (MpPoint{7.0f, 8.0f}));
    EXPECT_EQ(map.bfMatchS, 900);
}

TEST(BattlefieldMessages, AMapMustMakeSense) {
    EXPECT_THROW(Reread(SmallMap(), 1), PacketError);
    // Each function spoils one field of a fresh map, so a refusal can be laid to that field alone.
    for (const auto& spoil : std::initializer_list<void (*)(BfMap&)>{
             [](BfMap& map) { map.bfSize = 0; }, [](BfMap& map) { map.bfL = -1.0f; },
             [](BfMap& map) { map.bfW = std::numeric_limits<float>::quiet_NaN(); },
             [](BfMap& map) { map.bfW = 9000.0f; }, [](BfMap& map) { map.bfMatchS = -1; },
             [](BfMap& map) { map.bfGates[0].owner = 3; },
             [](BfMap& map) { map.structures[0].team = 2; },
             [](BfMap& map) { map.structures[0].r = -1.0f; },
             [](BfMap& map) { map.structures[0].maxHp = -5; },
             [](BfMap& map) { map.camps[0].bfSpawn.x = std::numeric_limits<float>::infinity(); }}) {
        BfMap spoilt = SmallMap();
        spoil(spoilt);
        EXPECT_THROW(Reread(spoilt), PacketError);
    }
    // The packet ends right after the count. Nothing but a PacketError passes, so a reader that
    // first tried to make room for so many gates would fail.
    Packet greedy(Testing::Hex("0A 00 00 00 00 00 00 41 00 00 00 41 FF FF FF 7F"));
    EXPECT_THROW(ReadBfMap(greedy), PacketError);  // two thousand million gates
}

TEST(BattlefieldMessages, AGateOpensAndClosesItsOwnCellsWithinTheGrid) {
    const BfMap map = SmallMap();
    ZarnMpGrid grid;
    grid.N = 8;
    grid.Cell = 1.0f;
    // The cells must exist before the gates are closed: 64 of them, 0 to 63.
    grid.B.resize(64);
    CloseBfGates(grid, map);
    const std::vector<int> cells = CellsOfBfGate(grid, map, map.structures[0]);
    EXPECT_EQ(cells, std::vector{9});
    // The gate belongs to team 0, so its cell is shut for team 1 and free for team 0.
    EXPECT_TRUE(grid.Cb(9, 1));
    EXPECT_FALSE(grid.Cb(9, 0));
    SetBfGate(grid, cells, 0, /*stands=*/false);
    EXPECT_FALSE(grid.Cb(9, 1));
    SetBfGate(grid, cells, 0, /*stands=*/true);
    EXPECT_TRUE(grid.Cb(9, 1));
}

TEST(BattlefieldMessages, TheTailLiesOnTheWireFieldByField) {
    BfTail tail;
    // A number with two different bytes, 1 * 256 + 2, so that a swapped byte order would show.
    tail.state.bfLeft = 258;
    // Kind and team share one byte, which Kind() and Team() take apart again below. The -20 is in
    // wire units, 20 to a metre of the map, and comes back as -1.0.
    tail.npcs = {{.id = 2, .kindAndTeam = BfCodes::BK_GEN | BfNpcState::kTeamBit, .x = -20}};
    tail.events = {{.type = BfCodes::BE_KILL, .a = 3, .b = 4}};
    Packet packet;
    WriteBfTail(packet, tail);
    EXPECT_EQ(packet.ToArray(),
              Testing::Hex("00 02 01 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 "
                           "00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 "
                           "00 01 01 00 02 00 19 EC FF 00 00 00 00 00 "
                           "00 00 00 01 12 03 00 04 00 00 00 00 00 00 00"));
    const BfTail read = ReadBfTail(packet);
    EXPECT_FALSE(read.structures);
    EXPECT_EQ(read.npcs->at(0).Kind(), BfCodes::BK_GEN);
    EXPECT_EQ(read.npcs->at(0).Team(), 1);
    EXPECT_EQ(FromBfUnits(read.npcs->at(0).x), -1.0f);
    EXPECT_EQ(packet.UnreadLength(), 0);

    // The writer lets a third team pass; it is the reader who refuses it. A new packet is used
    // because the first has been read to its end.
    Packet odd;
    tail.state.bfTeam = 2;
    WriteBfTail(odd, tail);
    EXPECT_THROW(ReadBfTail(odd), PacketError);
}

}  // namespace
}  // namespace Orvessa::Keepwright
