// A rectangle of cells to search, and the rule for which steps may leave a cell.
#pragma once

#include <bitset>
#include <vector>

#include "sim/astar/cell.hpp"

namespace Orvessa::Keepwright::AStarPathfinding {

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
