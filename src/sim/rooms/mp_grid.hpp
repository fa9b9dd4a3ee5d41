// The cells of a room's arena on which a hero can walk.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

#include "sim/rooms/mp_point.hpp"

namespace Orvessa::Keepwright {

/// N x N square cells. An arena without one has the rocks and the bounds of `ZarnMpCore`.
/// A team is 0 or 1; -1 passes no gate.
class ZarnMpGrid {
public:
    static constexpr float kUsualCell = 0.773f;

    int N = 0;                ///< cells a side
    int Off = 0;              ///< the index of the cell that begins at coordinate 0
    float Cell = kUsualCell;  ///< metres
    std::vector<bool> B;      ///< blocked cells, by `CellIndex`
    /// The gates, by `CellIndex`: t + 1 lets only team t pass, 0 is no gate. May be empty.
    std::vector<std::uint8_t> Gt;
    std::array<float, 2> SX{};  ///< where each team starts
    std::array<float, 2> SZ{};
    float CX = 0.0f;  ///< the middle of the arena
    float CZ = 0.0f;

    MpPoint SpawnOf(int team) const { return {SX.at(team), SZ.at(team)}; }

    /// Beyond the grid everything is blocked.
    bool Blocked(float x, float z, int team) const;
    /// Whether a cell of the grid is blocked for the team.
    bool Cb(int cell, int team) const;
    /// Whether a hero who stands there would touch a blocked cell.
    bool Hit(MpPoint point, int team) const;
    /// Whether a hero can walk straight from one point to the other.
    bool Clear(MpPoint from, MpPoint to, int team) const;
    /// Where to walk next on the shortest way. The way may end in a blocked cell, such as a
    /// building's, and does as soon as it is within `reach` metres. Nothing when there is none.
    std::optional<MpPoint> PathStep(MpPoint from, MpPoint to, int team, float reach = 0.0f) const;
    /// The place itself, or as near to it as there is a way.
    MpPoint NearestReachable(MpPoint from, MpPoint to, int team) const;

    /// Nothing outside the grid.
    std::optional<int> CellIndex(MpPoint point) const;
    MpPoint CentreOf(int cell) const;

private:
    int IndexAlong(float coordinate) const;
    template <class IsThere>
    std::optional<std::vector<int>> CellsToward(int start, int team, IsThere isThere) const;
};

}  // namespace Orvessa::Keepwright
