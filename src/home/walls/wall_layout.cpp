/*
 * Holds which cells carry walls or gates, and works out how one of them joins its surroundings.
 * All cells have to be added first; JointAt then reads the four neighbours and, for a gate, walks
 * both ways along its line to find the run's length and front. The cells of a straight run find
 * the same two ends, so just one of them is the front.
 */
#include "home/walls/wall_layout.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Int2 kAlongX{1, 0};
constexpr Int2 kAlongY{0, 1};

}  // namespace

WallJoint WallLayout::JointAt(Int2 cell, bool gate, const CellLayout& cells) const {
    WallJoint joint;
    for (int side = 0; side < Count(WallJoint::kSides); ++side) {
        if (Has(cell + WallJoint::kSides[side])) {
            // Neighbours at +x and +y give 1 | 4 = 5, a corner.
            joint.mask |= 1 << side;
        }
    }
    if (gate) {
        joint.gate = RunThrough(cell, cells);
    }
    return joint;
}

bool WallLayout::HasGate(Int2 cell) const {
    const auto found = isGate_.find(K(cell));
    return found != isGate_.end() && found->second;
}

Int2 WallLayout::GateAxis(Int2 cell) const {
    // A neighbouring gate decides before a wall does, and x before y.
    for (const Int2 axis : {kAlongX, kAlongY}) {
        if (HasGate(cell + axis) || HasGate(cell - axis)) {
            return axis;
        }
    }
    return Has(cell + kAlongX) || Has(cell - kAlongX) ? kAlongX : kAlongY;
}

GateRun WallLayout::RunThrough(Int2 cell, const CellLayout& cells) const {
    GateRun run{.axis = GateAxis(cell)};
    Int2 low = cell;
    for (; HasGate(low - run.axis); low -= run.axis) {
        ++run.length;
    }
    Int2 high = cell;
    for (; HasGate(high + run.axis); high += run.axis) {
        ++run.length;
    }
    run.frontIsMin = cells.ToWorld(low).y <= cells.ToWorld(high).y;
    run.isFront = cell == (run.frontIsMin ? low : high);
    return run;
}

}  // namespace Orvessa::Keepwright
