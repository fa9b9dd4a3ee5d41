/*
 * Works out which cells are taken, which the walls enclose, which can be walked to, and which way
 * a building should open. Enclosure and reach share one flood fill, with the walls or the blocked
 * cells as its barriers. The choice of door and of yard reads both masks, so mark the footprints
 * and run ComputeInside first; until then everywhere counts as inside. OpenSide settles ties by
 * the door's side, so it belongs after SetDoor.
 */
#include "world3d/city/city_grid.hpp"

#include "core/log.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kSideCount = 4;

struct Flood {
    CellMask cells;
    bool escaped = false;  ///< it reached the edge of the grid
};

// Cells are marked when pushed, so none is pushed twice. Steps are straight, not diagonal, so
// walls that touch at their corners still hold. Reaching the edge sets the flag but does not end
// the flood.
Flood FloodFrom(Int2 start, const CellMask& barriers) {
    Flood flood;
    flood.cells.Add(start);
    std::vector<Int2> open{start};
    while (!open.empty()) {
        const Int2 cell = open.back();
        open.pop_back();
        for (const Int2 step : kNeighbourSteps) {
            const Int2 next = cell + step;
            if (!CellMask::Covers(next)) {
                flood.escaped = true;
            } else if (!flood.cells.Has(next) && !barriers.Has(next)) {
                flood.cells.Add(next);
                open.push_back(next);
            }
        }
    }
    return flood;
}

}  // namespace

Vec2 OutDir(int side) {
    constexpr Vec2 kDirections[] = {{0, -1}, {-1, 0}, {0, 1}, {1, 0}};
    return kDirections[InRange(side, kDirections) ? side : kSideCount - 1];
}

void CellMask::Add(Int2 cell) {
    if (Covers(cell)) {
        cells_.set(IndexOf(cell));
    }
}

void CityGrid::MarkBlocked(const CellRect& foot, int margin) {
    // Corners work in either order, and `beyond` is exclusive: a footprint from 3 to 5 with margin
    // 1 marks cells 2 to 5.
    const Int2 first = glm::max(glm::min(foot.Min(), foot.Max()) - margin, CellMask::N0);
    const Int2 beyond = glm::min(glm::max(foot.Min(), foot.Max()) + margin, CellMask::N1);
    for (int x = first.x; x < beyond.x; ++x) {
        for (int y = first.y; y < beyond.y; ++y) {
            Blocked.Add({x, y});
        }
    }
}

Int2 CityGrid::StartCell() const {
    return glm::clamp(CellAt(CoreCell), CellMask::N0, CellMask::N1 - 1);
}

void CityGrid::ComputeInside(std::span<const Int2> walls) {
    CellMask barriers;
    for (const Int2 cell : walls) {
        barriers.Add(cell);
    }
    const Flood flood = FloodFrom(StartCell(), barriers);
    inside = flood.cells;
    insideAll = flood.escaped;
    Log::Info("[W3DCITY] vung trong tuong: {}", insideAll ? "KHONG KIN (coi ca ban do la trong)"
                                                          : fmt::format("{} o", inside.Count()));
}

CellMask CityGrid::Reach() const {
    constexpr int kMaxSteps = 40;
    Int2 start = StartCell();
    // A blocked start moves by turns along +x and -y: from (22, 22) to (23, 22), (23, 21), (24,
    // 21). If it is still blocked after 40 steps, the result is empty.
    for (int step = 0; step < kMaxSteps && IsBlocked(start); ++step) {
        start += step % 2 == 0 ? Int2(1, 0) : Int2(0, -1);
    }
    return IsBlocked(start) ? CellMask() : FloodFrom(start, Blocked).cells;
}

void CityGrid::Door(Site& site, int side) {
    constexpr float kDoorstep = 0.9f;
    site.doorSide = side;
    // For a footprint of 4 by 2 around (10, 10), side 3 puts the door at (12, 10) and the way out
    // at (12.9, 10), in the cell just outside.
    site.door = site.foot.Center() + OutDir(side) * site.foot.Area().Size() / 2.0f;
    site.doorOut = site.door + OutDir(side) * kDoorstep;
}

void CityGrid::SetDoor(Site& site) const {
    Door(site, site.rotSide >= 0 ? site.rotSide : BestDoorSide(site));
}

// Takes the site by value, since Door writes each trial side into it.
int CityGrid::BestDoorSide(Site site) const {
    constexpr float kFacesCamera = 0.25f;
    constexpr float kBlockedCost = 4;
    constexpr float kOutsideCost = 2;
    const Vec2 offset = CoreCell - site.foot.Center();
    const Vec2 toCore = LengthSquared(offset) < 0.001f ? OutDir(0) : Normalized(offset);

    std::array<float, kSideCount> scores{};
    for (int side = 0; side < kSideCount; ++side) {
        Door(site, side);
        const Int2 exit = CellAt(site.doorOut);
        // Facing the core gives -1 to 1, so a blocked exit at its best, 1.25 - 4 = -2.75, loses to
        // a free one inside, which has at least -1. Equal scores go to the lower side.
        scores[side] = Dot(toCore, OutDir(side)) + (side < 2 ? kFacesCamera : 0) -
                       (IsBlocked(exit) ? kBlockedCost : 0) - (IsInside(exit) ? 0 : kOutsideCost);
    }
    return static_cast<int>(std::ranges::max_element(scores) - scores.begin());
}

CityGrid::Yard CityGrid::OpenSide(const Site& site) const {
    constexpr float kYardDistance = 1.6f;
    Yard best{};
    int mostRoom = -1;
    for (int side = 0; side < kSideCount; ++side) {
        const Vec2 center =
            site.foot.Center() + OutDir(side) * (site.foot.Area().Size() / 2.0f + kYardDistance);
        int room = 0;
        for (int i = 0; i < 9; ++i) {
            const Int2 cell = CellAt(center) + Int2(i % 3 - 1, i / 3 - 1);
            room += !IsBlocked(cell) && IsInside(cell);
        }
        if (room > mostRoom || (room == mostRoom && side == site.doorSide)) {
            mostRoom = room;
            best = {.direction = OutDir(side), .center = center};
        }
    }
    return best;
}

}  // namespace Orvessa::Keepwright
