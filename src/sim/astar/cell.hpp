// The cells of a search grid and the steps between them.
#pragma once

#include <array>
#include <string>

#include <fmt/format.h>

namespace Orvessa::Keepwright::AStarPathfinding {

struct Vector2Int {
    int X = 0;
    int Y = 0;

    bool operator==(const Vector2Int&) const = default;
    std::string ToString() const { return fmt::format("[{0},{1}]", X, Y); }
};

struct StepDirection {
    int X = 0;
    int Y = 0;
};

namespace PathingConstants {
/// In the order in which a search tries them: the straight steps, then the diagonal ones.
inline constexpr std::array<StepDirection, 8> Directions = {
    {{-1, 0}, {1, 0}, {0, 1}, {0, -1}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}}};
inline constexpr int kStraightSteps = 4;
}  // namespace PathingConstants

/// One cell, with the marks that the last search left on it.
struct Cell {
    Vector2Int Location;
    bool Blocked = false;
    bool Closed = false;
    double F = 0.0;  ///< priority: G + H
    double G = 0.0;  ///< steps from the start
    double H = 0.0;  ///< estimate
    const Cell* Parent = nullptr;
    int QueueIndex = 0;  ///< may be stale; see `FastPriorityQueue::Contains`

    std::string ToString() const { return Location.ToString(); }
};

}  // namespace Orvessa::Keepwright::AStarPathfinding
