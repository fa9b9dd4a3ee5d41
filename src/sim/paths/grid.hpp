// The cells of a search grid, the steps between them, and the rule for which steps may leave a
// cell.
#pragma once

#include <array>
#include <bitset>
#include <string>
#include <vector>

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

/// What a search needs of a grid.
class IGridProvider {
public:
    virtual ~IGridProvider() = default;

    /// Width and height.
    virtual Vector2Int Size() const = 0;
    /// The location must be inside the grid.
    virtual Cell& operator[](Vector2Int location) = 0;
    /// Wipes the marks of the last search. Blocked cells stay blocked.
    virtual void Reset() = 0;

    bool Contains(Vector2Int location) const;

    /// Which of `PathingConstants::Directions` may be taken. A cell with any blocked straight
    /// neighbour has no diagonal step at all; the edge of the grid does not count as blocked.
    std::bitset<8> OpenSteps(Vector2Int from);
};

class Grid final : public IGridProvider {
public:
    Grid(int width, int height);

    int Width() const { return width_; }
    int Height() const { return height_; }
    Vector2Int Size() const override { return {width_, height_}; }
    int GetNodeId(Vector2Int location) const { return location.X * width_ + location.Y; }

    Cell& operator[](Vector2Int location) override { return cells_[IndexOf(location)]; }
    const Cell& operator[](Vector2Int location) const { return cells_[IndexOf(location)]; }
    void Reset() override;

private:
    int IndexOf(Vector2Int location) const { return location.X * height_ + location.Y; }

    int width_;
    int height_;
    std::vector<Cell> cells_;
};

}  // namespace Orvessa::Keepwright::AStarPathfinding
