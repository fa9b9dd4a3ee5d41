// The battlefield, as `ROOM_JOINED` describes it once.
#pragma once

#include <array>

#include "net/wire/battlefield/codes.hpp"
#include "net/wire/message.hpp"
#include "sim/rooms/mp_grid.hpp"

namespace Orvessa::Keepwright {

inline constexpr int kBfLanes = 3;

/// A cell of the walk grid that only one team may enter while its gate stands.
struct BfGateCell {
    std::int32_t cell = 0;   ///< its index in the grid
    std::uint8_t owner = 0;  ///< the team + 1

    static auto Fields(auto& gate) { return std::tie(gate.cell, gate.owner); }
};

struct BfStructure {
    std::uint8_t id = 0;
    std::uint8_t kind = 0;  ///< a `BfCodes::Structure`
    std::uint8_t team = 0;
    std::uint8_t lane = 0;
    MpPoint place;
    float r = 0.0f;  ///< the radius of its footprint
    std::int32_t maxHp = 0;

    static auto Fields(auto& structure) {
        return std::tie(structure.id, structure.kind, structure.team, structure.lane,
                        structure.place, structure.r, structure.maxHp);
    }
};

/// Some trees, in cells of the walk grid.
struct BfClump {
    std::int16_t x = 0;
    std::int16_t z = 0;
    std::uint8_t width = 0;
    std::uint8_t depth = 0;

    static auto Fields(auto& clump) { return std::tie(clump.x, clump.z, clump.width, clump.depth); }
};

/// The places of one team.
struct BfCamp {
    MpPoint bfSpawn;  ///< and the shop
    MpPoint bfKho;    ///< the store; it takes sacks, as the depot does
    MpPoint bfDepot;
    MpPoint bfGenPost;  ///< where the general stands

    static auto Fields(auto& camp) {
        return std::tie(camp.bfSpawn, camp.bfKho, camp.bfDepot, camp.bfGenPost);
    }
};

using BfRoute = std::vector<MpPoint>;

/// Coordinates are metres: x runs from team 0's end to team 1's, z across the field. The grid that
/// comes with it has the offset 0.
struct BfMap {
    std::int32_t bfSize = 0;  ///< players of a team
    float bfL = 0.0f;         ///< length and width
    float bfW = 0.0f;
    std::vector<BfGateCell> bfGates;
    std::vector<BfStructure> structures;
    std::array<BfRoute, 2 * kBfLanes> bfLanes;  ///< see `LaneOf`; each leads to the enemy
    std::array<BfRoute, 2> bfCart;
    std::vector<BfClump> bfClumps;
    std::array<BfCamp, 2> camps;
    std::int32_t bfMatchS = 0;  ///< seconds

    static constexpr int LaneOf(int team, int lane) { return team * kBfLanes + lane; }
};

/// `packet` must be past the tag. Throws `PacketError` for a field that cannot be.
BfMap ReadBfMap(Packet& packet);
void WriteBfMap(Packet& packet, const BfMap& map);

// ---- The gates on the walk grid. Both ends open and close them alike.

/// Closes every gate of the map, and forgets those of an earlier one. Cells outside the grid are
/// ignored.
void CloseBfGates(ZarnMpGrid& grid, const BfMap& map);

/// The cells that this gate closes: those of its team within a few metres. Empty for anything else.
std::vector<int> CellsOfBfGate(const ZarnMpGrid& grid, const BfMap& map, const BfStructure& gate);

/// While it stands, only its own team may pass.
void SetBfGate(ZarnMpGrid& grid, const std::vector<int>& cells, int team, bool stands);

}  // namespace Orvessa::Keepwright
