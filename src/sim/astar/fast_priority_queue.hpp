// The heap of open cells. How it breaks ties decides which of two equal routes a unit walks.
#pragma once

#include <algorithm>
#include <vector>

#include "sim/astar/cell.hpp"

namespace Orvessa::Keepwright::AStarPathfinding {

/// A 1-based binary min-heap. `Order::Priority(node)` ranks a node, and `Order::Placed(node, slot)`
/// hears where it went. Both searches use it, so that they break ties alike.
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

}  // namespace Orvessa::Keepwright::AStarPathfinding
