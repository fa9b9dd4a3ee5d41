/*
 * Reads and writes the optional arena behind a `RoomJoined`: a bool, the fixed `GridHead`, a
 * bitmap with one bit per cell, and perhaps a counted list of obstacles. Reader and writer share
 * the `Fields` of each struct, so their order cannot drift apart. The reader checks the head
 * before it uses the sizes in it, and refuses bad numbers with a `PacketError`.
 */
#include "net/wire/rooms/joined.hpp"

namespace Orvessa::Keepwright {
namespace {

// Keeps N * N at 1,048,576 or less, which fits an int and needs 131,072 bytes of bitmap.
constexpr int kMostCellsASide = 1024;
constexpr float kSmallestCell = 0.05f;
constexpr float kLargestCell = 50.0f;
// The four ints of a `RoomObstacle` on the wire; it must change along with that struct's `Fields`.
constexpr int kObstacleBytes = 16;
constexpr int kFarthestObstacle = 1000;
constexpr int kByteBits = 8;

/// The numbers before the bitmap.
struct GridHead {
    std::int64_t account = 0;
    std::int32_t N = 0;
    std::int32_t Off = 0;
    float Cell = 0.0f;
    float spawn0X = 0.0f;
    float spawn0Z = 0.0f;
    float spawn1X = 0.0f;
    float spawn1Z = 0.0f;
    float CX = 0.0f;
    float CZ = 0.0f;
    std::int32_t bitmapBytes = 0;

    // This is the wire order for both directions. Reading also refuses a float that is NaN or
    // beyond `kRoomLimit`.
    static auto Fields(auto& head) {
        return std::tie(head.account, head.N, head.Off, head.Cell, head.spawn0X, head.spawn0Z,
                        head.spawn1X, head.spawn1Z, head.CX, head.CZ, head.bitmapBytes);
    }
};

void Require(bool isSane) {
    if (!isSane) {
        throw PacketError("no such arena");
    }
}

// Two comparisons rather than an absolute value, which would overflow for the lowest int.
bool IsWithin(std::int32_t value, int most) {
    return value >= -most && value <= most;
}

// Rounds up, so that a partly used last byte counts: 8 cells take 1 byte, 9 take 2.
int BitmapBytes(int cells) {
    return (cells + kByteBits - 1) / kByteBits;
}

// The lowest bit comes first: cell 10 is bit 2 of byte 1. `byteCount` must be at least
// `BitmapBytes(cells)`, or the loop would index past the end; surplus bytes are consumed and
// ignored.
std::vector<bool> ReadBits(Packet& packet, int cells, int byteCount) {
    const Bytes bytes = packet.ReadBytes(byteCount);
    std::vector<bool> bits(cells);
    for (int i = 0; i < cells; ++i) {
        bits[i] = ((bytes[i / kByteBits] >> (i % kByteBits)) & 1) != 0;
    }
    return bits;
}

// The inverse of `ReadBits`: cells 0 and 3 alone give a first byte of 9. Unused bits of the last
// byte stay 0.
Bytes ToBitmap(const std::vector<bool>& bits) {
    Bytes bytes(BitmapBytes(static_cast<int>(bits.size())));
    for (std::size_t i = 0; i < bits.size(); ++i) {
        bytes[i / kByteBits] |= static_cast<std::uint8_t>((bits[i] ? 1 : 0) << (i % kByteBits));
    }
    return bytes;
}

std::vector<RoomObstacle> ReadObstacles(Packet& packet) {
    const std::int32_t count = packet.ReadInt();
    // Refuses an impossible count before the list is built: 40 bytes after the count allow 2
    // obstacles.
    Require(count >= 0 && count <= packet.UnreadLength() / kObstacleBytes);
    auto obstacles = ReadLayouts<RoomObstacle>(packet, count);
    for (const RoomObstacle& obstacle : obstacles) {
        for (const int value : {obstacle.x, obstacle.y, obstacle.columns, obstacle.rows}) {
            Require(IsWithin(value, kFarthestObstacle));
        }
    }
    return obstacles;
}

}  // namespace

std::optional<RoomArena> ReadRoomArena(Packet& packet) {
    // A packet that ends here means the same as a false: no arena. The length is tested first
    // because `ReadBool` would throw at the end.
    if (packet.UnreadLength() == 0 || !packet.ReadBool()) {
        return std::nullopt;
    }
    const auto head = ReadLayout<GridHead>(packet);
    // Must come before N is squared below.
    Require(head.N > 0 && head.N <= kMostCellsASide && IsWithin(head.Off, kMostCellsASide));
    Require(head.Cell >= kSmallestCell && head.Cell <= kLargestCell);
    // More bytes than needed are allowed, fewer are not: N = 3 makes 9 cells and needs 2.
    Require(head.bitmapBytes >= BitmapBytes(head.N * head.N));

    RoomArena arena{.account = head.account};
    arena.grid.N = head.N;
    arena.grid.Off = head.Off;
    arena.grid.Cell = head.Cell;
    arena.grid.SX = {head.spawn0X, head.spawn1X};
    arena.grid.SZ = {head.spawn0Z, head.spawn1Z};
    arena.grid.CX = head.CX;
    arena.grid.CZ = head.CZ;
    arena.grid.B = ReadBits(packet, head.N * head.N, head.bitmapBytes);
    // No flag announces the list; four unread bytes are taken for its count. Whoever appends a
    // section after the arena must therefore write a list, even an empty one.
    if (packet.UnreadLength() >= static_cast<int>(sizeof(std::int32_t))) {
        arena.obstacles = ReadObstacles(packet);
    }
    return arena;
}

void WriteRoomArena(Packet& packet, const RoomArena& arena) {
    const ZarnMpGrid& grid = arena.grid;
    // Built before the head, which carries its size. `grid.B` should hold N * N cells, since the
    // reader derives the least size from N.
    const Bytes bitmap = ToBitmap(grid.B);
    packet.Write(true);
    WriteLayout(packet, GridHead{.account = arena.account,
                                 .N = grid.N,
                                 .Off = grid.Off,
                                 .Cell = grid.Cell,
                                 .spawn0X = grid.SX[0],
                                 .spawn0Z = grid.SZ[0],
                                 .spawn1X = grid.SX[1],
                                 .spawn1Z = grid.SZ[1],
                                 .CX = grid.CX,
                                 .CZ = grid.CZ,
                                 .bitmapBytes = static_cast<std::int32_t>(bitmap.size())});
    packet.Write(bitmap);
    // An empty list still writes a count of 0 and reads back as an empty list; an absent one
    // writes nothing.
    if (arena.obstacles) {
        packet.Write(static_cast<std::int32_t>(arena.obstacles->size()));
        for (const RoomObstacle& obstacle : *arena.obstacles) {
            WriteLayout(packet, obstacle);
        }
    }
}

}  // namespace Orvessa::Keepwright
