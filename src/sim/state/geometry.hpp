// Points and cells of the battle grid: the town's grid with a border on every side.
#pragma once

#include <cmath>

#include "core/numbers.hpp"
#include "data/constants.hpp"

namespace Orvessa::Keepwright::Sim {

/// Cells a side.
inline constexpr int kBattleGridSize = Data::gridSize + 2 * Data::battleGridOffset;
/// Position units a cell.
inline constexpr float kCell = Data::gridCellSize;

/// A battle cell.
struct BattleVector2Int {
    int x = 0;
    int y = 0;

    bool operator==(const BattleVector2Int&) const = default;
};

/// A point or a direction. The centre of cell (i, j) is (i + 0.5, j + 0.5).
struct BattleVector2 {
    float x = 0.0f;
    float y = 0.0f;

    bool operator==(const BattleVector2&) const = default;
    BattleVector2 operator+(BattleVector2 other) const { return {x + other.x, y + other.y}; }
    BattleVector2 operator-(BattleVector2 other) const { return {x - other.x, y - other.y}; }
    BattleVector2 operator*(float factor) const { return {x * factor, y * factor}; }
    BattleVector2 operator/(float divisor) const { return {x / divisor, y / divisor}; }

    float Length() const { return std::sqrt(x * x + y * y); }
    float DistanceTo(BattleVector2 other) const { return (*this - other).Length(); }
    /// How far this reaches along a unit direction, and how far it lies to either side of it.
    float Along(BattleVector2 direction) const { return x * direction.x + y * direction.y; }
    float Across(BattleVector2 direction) const {
        return std::abs(x * direction.y - y * direction.x);
    }

    static BattleVector2 Of(int x, int y) { return {static_cast<float>(x), static_cast<float>(y)}; }

    static float Distance(BattleVector2 a, BattleVector2 b) { return a.DistanceTo(b); }
    static float Distance(BattleVector2Int a, BattleVector2Int b) {
        return Distance(Of(a.x, a.y), Of(b.x, b.y));
    }

    static BattleVector2 LerpUnclamped(BattleVector2 a, BattleVector2 b, float t) {
        return a + (b - a) * t;
    }

    /// Moves toward `target` at `speed`, without passing it.
    static BattleVector2 LerpStatic(BattleVector2 source, BattleVector2 target, float deltaTime,
                                    float speed) {
        if (source == target || speed <= 0.0f) {
            return source;
        }
        const float distance = Distance(source, target);
        const float travelled = std::fmin(distance, deltaTime * speed);
        return LerpUnclamped(source, target, distance == 0.0f ? 1.0f : travelled / distance);
    }
};

/// The centre of a cell.
inline BattleVector2 GridToWorldPosition(BattleVector2Int cell) {
    return BattleVector2::Of(cell.x, cell.y) * kCell + BattleVector2{0.5f * kCell, 0.5f * kCell};
}

inline BattleVector2Int WorldToGridPosition(BattleVector2 position) {
    return {FloorToInt(position.x / kCell), FloorToInt(position.y / kCell)};
}

inline bool IsOnBattleGrid(BattleVector2Int cell) {
    return cell.x >= 0 && cell.y >= 0 && cell.x < kBattleGridSize && cell.y < kBattleGridSize;
}

/// Coordinates and sizes from outside are held to this, far off the grid, so that no sum overflows.
inline int HoldCoordinate(int value) {
    constexpr int kFarthest = 1'000'000;
    return Clamp(value, -kFarthest, kFarthest);
}

inline BattleVector2Int TownCellToBattleCell(int x, int y) {
    return {HoldCoordinate(x) + Data::battleGridOffset, HoldCoordinate(y) + Data::battleGridOffset};
}

inline BattleVector2 WithoutBorder(BattleVector2 position) {
    return position - BattleVector2::Of(Data::battleGridOffset, Data::battleGridOffset);
}

}  // namespace Orvessa::Keepwright::Sim
