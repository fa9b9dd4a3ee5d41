/*
 * Keeps a town's grid, sites and walls for walkers, and answers where they can stand and go. On
 * construction a flood fill gives each connected patch of free cells a number, so asking whether
 * two points connect takes a lookup, not a path search. A way is searched for only once a goal in
 * the walker's own region is found. The numbers are not renewed if the public grid changes later.
 */
#include "home/villagers/town_map.hpp"

#include <algorithm>

#include "home/villagers/path_search.hpp"

namespace Orvessa::Keepwright {
namespace {

// Cells lie column by column, with y running fastest. The cell must be within the mask's range;
// RegionAt checks that first.
int IndexOf(Int2 cell) {
    return (cell.x - CellMask::N0) * CellMask::kSide + cell.y - CellMask::N0;
}

}  // namespace

TownMap::TownMap(const City& city) : grid(city.grid), metresPerCell(city.MPC), isHome(city.Home) {
    for (const Site& site : city.Sites) {
        sites.push_back(std::make_shared<const Site>(site));
    }
    for (const WallCell& wall : city.wallCells) {
        if (!wall.gate) {
            walls_.Add(wall.cell);
        }
    }
    FindRegions();
}

std::vector<SitePtr> TownMap::SitesOf(std::initializer_list<std::string_view> types) const {
    std::vector<SitePtr> found;
    std::ranges::copy_if(sites, std::back_inserter(found), [&](const SitePtr& site) {
        return std::ranges::count(types, site->type) > 0;
    });
    return found;
}

SitePtr TownMap::First(std::string_view type) const {
    const auto found = std::ranges::find(
        sites, type, [](const SitePtr& site) -> std::string_view { return site->type; });
    return found == sites.end() ? nullptr : *found;
}

Vec2 TownMap::Core() const {
    Vec2 sum(0.0f);
    int count = 0;
    // Fallen buildings still count, since nothing here asks whether a site stands.
    for (const SitePtr& site : sites) {
        if (!site->decor && site->type != "GATE") {
            sum += site->foot.Center();
            ++count;
        }
    }
    return count == 0 ? CityGrid::kMiddle : sum / static_cast<float>(count);
}

Vec2 TownMap::FreePoint(Vec2 point) const {
    return NearestFree(point, 0).value_or(point);
}

bool TownMap::AreConnected(Vec2 a, Vec2 b) const {
    const int region = RegionAt(FreePoint(a));
    // Without the test for zero, two blocked points with nothing free nearby would share region 0
    // and pass as connected.
    return region > 0 && region == RegionAt(FreePoint(b));
}

std::vector<Vec2> TownMap::WayTo(Vec2 point, Vec2 from, const CityGrid& walkable) const {
    const int region = RegionAt(FreePoint(from));
    // The goal is chosen by the town's own regions, not by `walkable`. A start with no free cell
    // near it has no goal at all.
    const std::optional<Vec2> goal = region > 0 ? NearestFree(point, region) : std::nullopt;
    if (!goal) {
        ++walkCounts.NoPath;
        return {from};
    }
    return FindPath(walkable, from, *goal);
}

void TownMap::FindRegions() {
    int count = 0;
    for (int x = CellMask::N0; x < CellMask::N1; ++x) {
        for (int y = CellMask::N0; y < CellMask::N1; ++y) {
            if (IsFree({x, y}) && regions_[IndexOf({x, y})] == 0) {
                Spread({x, y}, ++count);
            }
        }
    }
}

void TownMap::Spread(Int2 start, int region) {
    // A stack of its own instead of recursion, so that a wide open field does not use up the call
    // stack. Several neighbours may push the same cell; the check after the pop drops the repeats.
    std::vector<Int2> open{start};
    while (!open.empty()) {
        const Int2 cell = open.back();
        open.pop_back();
        if (!IsFree(cell) || regions_[IndexOf(cell)] != 0) {
            continue;
        }
        regions_[IndexOf(cell)] = static_cast<std::uint16_t>(region);
        for (const Int2 step : kNeighbourSteps) {
            open.push_back(cell + step);
        }
    }
}

int TownMap::RegionAt(Vec2 point) const {
    const Int2 cell = CellAt(point);
    return CellMask::Covers(cell) ? regions_[IndexOf(cell)] : 0;
}

std::optional<Vec2> TownMap::NearestFree(Vec2 point, int region) const {
    // Two cells each way make 25 to look at. Deep inside a larger blocked area nothing is found.
    constexpr int kFarthest = 2;
    const auto fits = [&](Vec2 place) {
        return region == 0 ? RegionAt(place) > 0 : RegionAt(place) == region;
    };
    if (fits(point)) {
        return point;
    }
    std::optional<Vec2> nearest;
    for (int x = -kFarthest; x <= kFarthest; ++x) {
        for (int y = -kFarthest; y <= kFarthest; ++y) {
            const Vec2 middle = Vec2(CellAt(point) + Int2(x, y)) + 0.5f;
            if (fits(middle) && (!nearest || Distance(middle, point) < Distance(*nearest, point))) {
                nearest = middle;
            }
        }
    }
    return nearest;
}

}  // namespace Orvessa::Keepwright
