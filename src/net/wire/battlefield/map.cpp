/*
 * Turns the description of a battlefield into packet bytes and back, and marks its gates on a walk
 * grid. Reader and writer follow one fixed order: head, gates, structures, lanes, cart routes,
 * clumps, camps, match length. A step changed in one must change in the other. What was read
 * passes `Check` before the caller gets it, and values out of range end in a `PacketError`.
 */
#include "net/wire/battlefield/map.hpp"

#include <cmath>

namespace Orvessa::Keepwright {
namespace {

constexpr int kMostPlayers = 100;
constexpr float kLongest = 2000.0f;  ///< metres
constexpr float kWidestStructure = 50.0f;
constexpr int kLongestMatch = 24 * 60 * 60;  ///< seconds

/// The numbers before the first list.
struct MapHead {
    std::int32_t size = 0;
    float length = 0.0f;
    float width = 0.0f;

    static auto Fields(auto& head) { return std::tie(head.size, head.length, head.width); }
};

// Gives a bare point a `Fields` of its own, so that routes can go through `ReadCounted` like the
// other lists.
struct RoutePoint {
    MpPoint place;

    static auto Fields(auto& point) { return std::tie(point.place); }
};

void Require(bool isSane) {
    if (!isSane) {
        throw PacketError("no such battlefield");
    }
}

// NaN fails the first comparison and infinity the second, so neither passes as a size; nor does 0.
bool IsSize(float length, float most) {
    return length > 0.0f && length <= most;
}

/// A count that says more than the packet holds is refused before it reserves any memory.
template <class Layout>
std::vector<Layout> ReadCounted(Packet& packet) {
    const std::int32_t count = packet.ReadInt();
    // An element takes at least one byte, so with 40 bytes left a count of 41 cannot be true. The
    // bound also admits 0, an empty list.
    Require(count >= 0 && count <= packet.UnreadLength());
    return ReadLayouts<Layout>(packet, count);
}

template <class Layout>
void WriteCounted(Packet& packet, const std::vector<Layout>& layouts) {
    WriteRoomList<Layout, std::int32_t>(packet, layouts);
}

BfRoute ReadRoute(Packet& packet) {
    BfRoute route;
    for (const RoutePoint& point : ReadCounted<RoutePoint>(packet)) {
        route.push_back(point.place);
    }
    return route;
}

void WriteRoute(Packet& packet, const BfRoute& route) {
    // The count must stay 32 bits wide, because `ReadCounted` takes it back with `ReadInt`.
    packet.Write(static_cast<std::int32_t>(route.size()));
    for (const MpPoint point : route) {
        WriteLayout(packet, RoutePoint{point});
    }
}

void Check(const BfMap& map) {
    Require(map.bfSize > 0 && map.bfSize <= kMostPlayers);
    Require(IsSize(map.bfL, kLongest) && IsSize(map.bfW, kLongest));
    Require(map.bfMatchS >= 0 && map.bfMatchS <= kLongestMatch);
    // An owner is 0 for no team, or 1 or 2 for team 0 or 1. The cell's index is left to
    // `IsInside`, since the map does not know the grid's N.
    for (const BfGateCell& gate : map.bfGates) {
        Require(gate.owner <= 2);
    }
    for (const BfStructure& structure : map.structures) {
        Require(structure.team <= 1 && structure.maxHp >= 0);
        Require(structure.r >= 0.0f && structure.r <= kWidestStructure);
    }
}

constexpr float kReach = 3.2f;  ///< from the gate's middle to the middle of a cell, each way

bool IsInside(const ZarnMpGrid& grid, int cell) {
    return cell >= 0 && cell < grid.N * grid.N;
}

}  // namespace

BfMap ReadBfMap(Packet& packet) {
    const auto head = ReadLayout<MapHead>(packet);
    BfMap map{.bfSize = head.size, .bfL = head.length, .bfW = head.width};
    map.bfGates = ReadCounted<BfGateCell>(packet);
    map.structures = ReadCounted<BfStructure>(packet);
    // Team 0's three lanes come first, then team 1's, as `LaneOf` counts: lane 2 of team 1 is at 1
    // * 3 + 2 = 5.
    for (BfRoute& lane : map.bfLanes) {
        lane = ReadRoute(packet);
    }
    for (BfRoute& route : map.bfCart) {
        route = ReadRoute(packet);
    }
    map.bfClumps = ReadCounted<BfClump>(packet);
    for (BfCamp& camp : map.camps) {
        camp = ReadLayout<BfCamp>(packet);
    }
    map.bfMatchS = packet.ReadInt();
    Check(map);
    return map;
}

void WriteBfMap(Packet& packet, const BfMap& map) {
    WriteLayout(packet, MapHead{.size = map.bfSize, .length = map.bfL, .width = map.bfW});
    WriteCounted(packet, map.bfGates);
    WriteCounted(packet, map.structures);
    for (const BfRoute& lane : map.bfLanes) {
        WriteRoute(packet, lane);
    }
    for (const BfRoute& route : map.bfCart) {
        WriteRoute(packet, route);
    }
    WriteCounted(packet, map.bfClumps);
    for (const BfCamp& camp : map.camps) {
        WriteLayout(packet, camp);
    }
    packet.Write(map.bfMatchS);
}

void CloseBfGates(ZarnMpGrid& grid, const BfMap& map) {
    // This sizes `Gt` to N * N as well as clearing it, so every index that `IsInside` lets through
    // exists.
    grid.Gt.assign(static_cast<std::size_t>(grid.N) * grid.N, 0);
    for (const BfGateCell& gate : map.bfGates) {
        if (IsInside(grid, gate.cell)) {
            grid.Gt[gate.cell] = gate.owner;
        }
    }
}

std::vector<int> CellsOfBfGate(const ZarnMpGrid& grid, const BfMap& map, const BfStructure& gate) {
    std::vector<int> cells;
    if (gate.kind != BfCodes::BB_GATE) {
        return cells;
    }
    const auto middle = [&](int index) { return grid.Cell * (static_cast<float>(index) + 0.5f); };
    for (const auto& [cell, owner] : map.bfGates) {
        // Owners are the team + 1, so a gate of team 0 takes cells marked 1. Both distances must
        // be under `kReach`, which makes a square 6.4 m wide, not a circle.
        if (IsInside(grid, cell) && owner == gate.team + 1 &&
            std::abs(middle(cell / grid.N) - gate.place.x) < kReach &&
            std::abs(middle(cell % grid.N) - gate.place.z) < kReach) {
            cells.push_back(cell);
        }
    }
    return cells;
}

void SetBfGate(ZarnMpGrid& grid, const std::vector<int>& cells, int team, bool stands) {
    for (const int cell : cells) {
        grid.Gt[cell] = static_cast<std::uint8_t>(stands ? team + 1 : 0);
    }
}

}  // namespace Orvessa::Keepwright
