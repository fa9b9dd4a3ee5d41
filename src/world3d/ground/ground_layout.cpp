/*
 * Turns the building list into the plain geometry that the ground is painted from. Of sorts
 * footprints into walls and the rest, and notes the gate centres and the town hall. LayRoads then
 * joins the larger footprints and the gates into a tree and adds a road outwards from each gate.
 * It reads the lists that Of fills, so it has to run after the loop over the buildings.
 */
#include "world3d/ground/ground_layout.hpp"

#include <limits>

#include "data/constants.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSpurCells = 30;

/// Grown from the first node; of equal distances the first found wins.
std::vector<RoadSegment> SpanningTree(std::vector<Vec2> waiting) {
    std::vector<RoadSegment> roads;
    std::vector<Vec2> joined;
    for (auto next = waiting.begin(); !waiting.empty();) {
        joined.push_back(*next);
        // Erasing invalidates `next`. The search below sets it again while a point is left, since
        // a finite distance beats infinity.
        waiting.erase(next);

        float best = std::numeric_limits<float>::infinity();
        RoadSegment road{};
        for (const Vec2 from : joined) {
            for (auto to = waiting.begin(); to != waiting.end(); ++to) {
                // For points at x = 0, 5 and 6 on one line, the first round joins 0 to 5 and the
                // second 5 to 6, so three points get two roads.
                if (const float distance = Distance(from, *to); distance < best) {
                    best = distance;
                    road = {from, *to};
                    next = to;
                }
            }
        }
        if (!waiting.empty()) {
            roads.push_back(road);
        }
    }
    return roads;
}

}  // namespace

GroundLayout GroundLayout::Of(const WorldBuildings& buildings, bool home) {
    GroundLayout layout{.home = home};
    for (const WorldBuilding& entry : buildings) {
        if (!entry.building || entry.building->data().id == Data::BuildingID::obstacle) {
            continue;
        }
        const Data::Building& record = entry.building->data();
        const Rect cells = entry.Cells();
        (entry.IsWall() ? layout.walls : layout.foot).push_back(cells);
        // A gate is a wall as well, so its rectangle stays in `walls` and only its centre is added
        // here.
        if (entry.IsWall() && record.zarnTag == Data::BuildingTag::kGate) {
            layout.gates.push_back(cells.Center());
        }
        if (home && record.id == Data::BuildingID::townhall) {
            layout.hallRect = cells;
        }
    }
    layout.LayRoads();
    return layout;
}

void GroundLayout::LayRoads() {
    std::vector<Vec2> nodes;
    for (const Rect& cells : foot) {
        if (IsLargerThanACell(cells)) {
            nodes.push_back(cells.Center());
        }
    }
    nodes.insert(nodes.end(), gates.begin(), gates.end());
    roads = SpanningTree(std::move(nodes));

    const Vec2 centre(Data::gridSize / 2.0f);
    for (const Vec2 gate : gates) {
        roads.push_back({gate, gate + Normalized(gate - centre) * kSpurCells});
    }
}

}  // namespace Orvessa::Keepwright
