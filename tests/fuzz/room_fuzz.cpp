// Whatever a room's message says, it is read within its bytes or refused, and what was read can be
// played on. The first byte chooses the message; the rest is the packet.
#include "net/wire/battlefield/map.hpp"
#include "net/wire/battlefield/tail.hpp"
#include "net/wire/rooms/joined.hpp"
#include "net/wire/rooms/party.hpp"
#include "net/wire/rooms/requests.hpp"
#include "net/wire/rooms/snapshot.hpp"
#include "net/wire/rooms/tower.hpp"
#include "net/wire/rooms/war.hpp"

namespace {

using namespace Orvessa::Keepwright;

void ReadJoined(Packet& packet) {
    ReadLayout<RoomJoined>(packet);
    // The arena just decoded is played on: the mover starts at a place the arena gives, takes ten
    // diagonal steps against its grid, and then asks for a path step towards another place from
    // it. Without an arena all this is skipped.
    if (const auto arena = ReadRoomArena(packet)) {
        ZarnMpCore::Mover mover{.x = arena->grid.SX[0], .z = arena->grid.SZ[0]};
        for (int tick = 0; tick < 10; ++tick) {
            ZarnMpCore::Step(mover, {.dx = 90, .dz = 90}, &arena->grid);
        }
        arena->grid.PathStep(mover.Place(), {arena->grid.CX, arena->grid.CZ}, 0);
    }
}

void ReadSnapshot(Packet& packet) {
    // The decoded mover is stepped at once and without a grid, so odd numbers in its state go
    // straight into the arithmetic.
    ZarnMpCore::Mover mover = ReadOwnState(packet).mover;
    ZarnMpCore::Step(mover, {.dx = 127, .btn = 0xFF}, nullptr);
    const auto entities = ReadRoomList<RoomEntity>(packet);
    ReadLayout<RoomObjective>(packet);
    ReadRoomList<RoomEvent>(packet);
    if (packet.ReadBool()) {
        // The number of names is that of the entities read above, so the entities must be read
        // first.
        ReadLayouts<RoomName>(packet, static_cast<int>(entities.size()));
    }
}

/// Beyond the grid lie only cells that the reader of the gates must leave alone.
void ReadBattlefield(Packet& packet) {
    const BfMap map = ReadBfMap(packet);
    ZarnMpGrid grid;
    grid.N = 16;
    // B must have its N * N entries, here 256, before the gates are closed on the grid.
    grid.B.resize(grid.N * grid.N);
    CloseBfGates(grid, map);
    for (const BfStructure& structure : map.structures) {
        SetBfGate(grid, CellsOfBfGate(grid, map, structure), structure.team, /*stands=*/false);
    }
}

void ReadWarTail(Packet& packet) {
    switch (packet.ReadByte()) {
        case WarOverviewTail::kTag:
            WarOverviewTail::Read(packet);
            break;
        case WarPlotTail::kTag:
            WarPlotTail::Read(packet);
            break;
        case WarBuildingsTail::kTag:
            WarBuildingsTail::Read(packet);
            break;
        case WarWallsTail::kTag:
            WarWallsTail::Read(packet);
            break;
        case WarArmyTail::kTag:
            WarArmyTail::Read(packet);
            break;
        case WarCartsTail::kTag:
            WarCartsTail::Read(packet);
            break;
        case WarOwnersTail::kTag:
            WarOwnersTail::Read(packet);
            break;
        // An unknown tag is no error: the rest of the packet is left unread.
        default:
            break;
    }
}

// The position in this list is what an input's first byte selects, so a change of order changes
// what a stored input tests. With ten readers, a first byte of 23 gives 23 % 10 = 3, the RoomHeard
// reader.
constexpr void (*kReaders[])(Packet&) = {
    ReadJoined,
    ReadSnapshot,
    [](Packet& packet) { ReadLayout<RoomJoin>(packet); },
    [](Packet& packet) { ReadLayout<RoomHeard>(packet); },
    ReadBattlefield,
    [](Packet& packet) { ReadBfTail(packet); },
    [](Packet& packet) { ReadRoomList<BfGloryRow>(packet); },
    [](Packet& packet) { ReadPartyStatus(packet); },
    ReadWarTail,
    [](Packet& packet) { ReadTowerTail(packet); },
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    // The choosing byte must exist before data[0] is read.
    if (size == 0) {
        return 0;
    }
    Packet packet(Orvessa::Bytes(data + 1, data + size));
    try {
        // PacketError is the one exception a reader may let out; another kind escapes and ends the
        // run as a failure.
        kReaders[data[0] % std::size(kReaders)](packet);
    } catch (const PacketError&) {
        // The message is dropped.
    }
    return 0;
}
