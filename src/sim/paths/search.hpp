// How routes are found: by the plain eight-direction search, which defines every route in a battle,
// or in trees that are kept between searches and give the same.
#pragma once

#include <algorithm>
#include <cstdint>
#include <unordered_map>
#include <utility>
#include <vector>

#include "sim/paths/grid.hpp"

namespace Orvessa::Keepwright::AStarPathfinding {

/// A 1-based binary min-heap. `Order::Priority(node)` ranks a node, and `Order::Placed(node, slot)`
/// hears where it went. How it breaks ties decides which of two equal routes a unit walks, so both
/// searches use it.
template <class Node, class Order>
class BinaryHeap {
public:
    int Count() const { return static_cast<int>(nodes_.size()) - 1; }
    void Reserve(int maxNodes) { nodes_.reserve(maxNodes + 1); }
    void Clear() { nodes_.resize(1); }
    bool Holds(int slot, Node node) const {
        return slot >= 1 && slot <= Count() && nodes_[slot] == node;
    }

    /// A parent of equal priority stops the climb.
    void Push(Node node) {
        nodes_.push_back(node);
        int slot = Count();
        while (slot > 1 && Before(node, nodes_[slot / 2])) {
            Place(nodes_[slot / 2], slot);
            slot /= 2;
        }
        Place(node, slot);
    }

    Node Pop() {
        const Node first = nodes_[1];
        const Node last = nodes_.back();
        nodes_.pop_back();
        if (Count() > 0) {
            CascadeDown(last);
        }
        return first;
    }

private:
    static bool Before(Node a, Node b) { return Order::Priority(a) < Order::Priority(b); }

    void Place(Node node, int slot) {
        nodes_[slot] = node;
        Order::Placed(node, slot);
    }

    /// Of two equal children, the right one moves up.
    void CascadeDown(Node node) {
        const int count = Count();
        int slot = 1;
        for (int left = 2; left <= count; left = 2 * slot) {
            const int right = std::min(left + 1, count);
            const int child = right - static_cast<int>(Before(nodes_[left], nodes_[right]));
            if (!Before(nodes_[child], node)) {
                break;
            }
            Place(nodes_[child], slot);
            slot = child;
        }
        Place(node, slot);
    }

    std::vector<Node> nodes_ = std::vector<Node>(1);
};

/// Cells by rising `F`.
class FastPriorityQueue {
public:
    explicit FastPriorityQueue(int maxNodes) { heap_.Reserve(maxNodes); }

    int Count() const { return heap_.Count(); }
    bool Contains(Cell& node) const { return heap_.Holds(node.QueueIndex, &node); }
    void Clear() { heap_.Clear(); }
    Cell& Dequeue() { return *heap_.Pop(); }

    void Enqueue(Cell& node, double priority) {
        node.F = priority;
        heap_.Push(&node);
    }

private:
    struct ByF {
        static double Priority(const Cell* cell) { return cell->F; }
        static void Placed(Cell* cell, int slot) { cell->QueueIndex = slot; }
    };

    BinaryHeap<Cell*, ByF> heap_;
};

/// The plain search. It departs from textbook A* on purpose, and stored battles rely on that: every
/// step costs 1, the estimate is measured to the cell being expanded, and a cell that improves is
/// not re-sifted.
class AStarSearch {
public:
    /// The grid must outlive the search.
    explicit AStarSearch(IGridProvider& grid);

    /// The octile distance.
    static double Heuristic(Vector2Int cell, Vector2Int goal);

    /// The cells from `start` to the last one taken from the queue, which is `goal` only when that
    /// can be reached. Empty when either lies outside the grid.
    std::vector<Vector2Int> Find(Vector2Int start, Vector2Int goal);

    void Reset();

private:
    void Expand(const Cell& current);

    IGridProvider& grid_;
    FastPriorityQueue open_;
};

/// The plain search never looks at its goal except to stop, so the tree that it grows from a start
/// cell is the same for every goal. This keeps one tree a start, grown only as far as asked.
class SearchTrees {
public:
    /// The grid must outlive this, and have fewer than 32,768 cells.
    explicit SearchTrees(IGridProvider& grid);

    /// What `AStarSearch::Find` gives when the goal can be reached; empty otherwise.
    std::vector<Vector2Int> Find(Vector2Int start, Vector2Int goal);

    /// Whether `Find` would give a route. A flood fill answers that without growing a tree.
    bool Connects(Vector2Int start, Vector2Int goal);

    /// To be called whenever a cell is blocked or freed. Trees that have not come near it stay.
    void CellChanged(Vector2Int location);

private:
    struct OpenCell {
        /// Twice the steps from the start, plus 1 after a diagonal step: ordered exactly like `F`.
        std::uint16_t rank = 0;
        std::uint16_t cell = 0;
    };

    struct ByRank {
        static int Priority(OpenCell open) { return open.rank; }
        static void Placed(OpenCell, int) {}
    };

    struct Tree {
        std::vector<std::int16_t> parents;  ///< by cell; the start is its own parent
        BinaryHeap<OpenCell, ByRank> open;
    };

    int IndexOf(Vector2Int location) const { return location.X * height_ + location.Y; }
    Vector2Int LocationOf(int cell) const { return {cell / height_, cell % height_}; }
    Tree& TreeFrom(int start);
    unsigned OpenSteps(int cell);
    int RegionOf(int cell);
    unsigned StepsToNewCells(const Tree& tree, int cell);
    void Expand(Tree& tree);

    IGridProvider& grid_;
    int height_;
    std::array<int, 8> offsets_{};         ///< what each direction adds to a cell's index
    std::vector<std::int16_t> openSteps_;  ///< by cell, worked out on first use
    /// By free cell, worked out on first use: equal for cells between which a way leads.
    std::vector<std::int16_t> regions_;
    std::unordered_map<int, Tree> trees_;
};

/// Edits of a standard map that do not mind whether the key is there.
namespace DictionaryExtensions {

template <class Map>
void AddUpdate(Map& dictionary, const typename Map::key_type& key,
               typename Map::mapped_type value) {
    dictionary.insert_or_assign(key, std::move(value));
}

template <class Map>
void TryRemove(Map& dictionary, const typename Map::key_type& key) {
    dictionary.erase(key);
}

}  // namespace DictionaryExtensions
}  // namespace Orvessa::Keepwright::AStarPathfinding
