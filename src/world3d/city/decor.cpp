/*
 * Fills spare ground near a town with buildings that belong to nobody. PlaceDecor works out the
 * search area and the road cells once, then finds a spot for each building in turn and dresses a
 * site there. Each placed site blocks its cells in the city's grid, so the next search sees it.
 * The town's own sites, roads and blocked cells must be in place beforehand, because the area, the
 * counts and the free ground are read from them.
 */
#include "world3d/city/decor.hpp"

#include "core/log.hpp"
#include "launch/option.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How many houses stand about a battle's town.
constexpr IntegerOption Houses{"-zarncityhouses", 4, 0};

struct DecorKind {
    std::string_view type;
    std::string_view asset;
    Int2 size;
    int count = 0;  ///< not of houses
};

constexpr DecorKind DECOR[] = {
    {"HOUSE", AssetTable::kKitHouse, {3, 2}},
    {"GRANARY", "W_GRANARY", {3, 3}, 1},
    {"BLACKSMITH", "W_FORGE", {3, 3}, 1},
    {"FARM", "W_FARM", {3, 3}, 0},
};

constexpr float kSearchMargin = 6;
// A spot outside at distance 5 scores 15 and loses to one inside at 14.
constexpr float kOutsideCost = 10;  ///< in cells of distance

/// Around the town's own buildings; nothing when it has none.
std::optional<Rect> SearchArea(const City& city) {
    std::optional<Rect> area;
    for (const Site& site : city.Sites) {
        if (!site.decor && site.type != "GATE") {
            const Rect around = site.foot.Area().Expanded(kSearchMargin);
            area = area.value_or(around).Union(around);
        }
    }
    return area;
}

CellMask RoadMask(const City& city) {
    CellMask roads;
    for (int x = CellMask::N0; x < CellMask::N1; ++x) {
        for (int y = CellMask::N0; y < CellMask::N1; ++y) {
            if (city.IsNearRoad({x + 0.5f, y + 0.5f})) {
                roads.Add({x, y});
            }
        }
    }
    return roads;
}

int CountOf(const DecorKind& kind, const City& city) {
    if (kind.type == "HOUSE") {
        return Houses();
    }
    // A town with its own building of the kind gets no decor copy of it.
    const bool townHasOne = std::ranges::count(city.Sites, kind.type, &Site::type) > 0;
    return townHasOne ? 0 : kind.count;
}

/// It needs a free cell all round and two below, and only those below may be road.
bool HasRoom(const CellRect& foot, const CityGrid& grid, const CellMask& roads) {
    // A foot of 3 by 2 cells at (5, 5) needs x 4 to 8 and y 3 to 7 free, and roads may cross only
    // y 3 and 4.
    const CellRect free{foot.xMin - 1, foot.yMin - 2, foot.width + 2, foot.height + 3};
    return !free.AnyCell([&](Int2 cell) {
        return grid.IsBlocked(cell) || (cell.y >= foot.yMin && roads.Has(cell));
    });
}

std::optional<CellRect> BestSpot(const CityGrid& grid, Int2 size, const Rect& area,
                                 const CellMask& roads) {
    // Taken afresh for each search, since the building placed last may have changed what can be
    // reached.
    const CellMask reach = grid.Reach();
    const Int2 first = CellAt(area.Min());
    const Int2 last = CellAt(area.Max()) - size;
    std::optional<CellRect> best;
    float bestScore = std::numeric_limits<float>::max();
    for (int x = first.x; x <= last.x; ++x) {
        for (int y = first.y; y <= last.y; ++y) {
            const CellRect foot{x, y, size.x, size.y};
            // The score is never below the distance, so a spot at least as far as the best score
            // can be dropped early.
            const float distance = Distance(foot.Center(), grid.CoreCell);
            // Its cells are all free, so they are reachable just when the ring around them is.
            if (distance >= bestScore || !reach.Has(foot.Min()) || !HasRoom(foot, grid, roads)) {
                continue;
            }
            const bool outside = foot.AnyCell([&](Int2 cell) { return !grid.IsInside(cell); });
            const float score = distance + (outside ? kOutsideCost : 0);
            // On a tie the earlier spot stays: the lower x, then the lower y.
            if (score < bestScore) {
                bestScore = score;
                best = foot;
            }
        }
    }
    return best;
}

void AddDecor(City& city, const DecorKind& kind, int number, const CellRect& foot) {
    // The first house gets tier 8, the second 4 and later ones 1.
    constexpr int kHouseTiers[] = {8, 4, 1};
    const bool isHouse = kind.type == "HOUSE";
    Site site{.type = std::string(kind.type),
              .asset = std::string(kind.asset),
              .decor = true,
              .foot = foot,
              .tier = isHouse ? kHouseTiers[std::min(number, 2)] : 4};
    // Comes before Dress, which reads the door's side to turn the model and lay out the props.
    city.grid.SetDoor(site);
    site.go = ZARN_W3DCity::Dress(
        city, {.type = kind.type, .asset = kind.asset, .fill = isHouse ? 1.15f : 1.25f}, site);
    // Without a model nothing is listed, blocked or counted.
    if (site.go) {
        city.AddSite(site);
        city.grid.MarkBlocked(foot);
        ++city.counts.StatDecor;
    }
}

}  // namespace

void PlaceDecor(City& city) {
    const std::optional<Rect> area = SearchArea(city);
    if (!area) {
        return;
    }
    const CellMask roads = RoadMask(city);
    for (const DecorKind& kind : DECOR) {
        const int count = CountOf(kind, city);
        for (int number = 0; number < count; ++number) {
            const std::optional<CellRect> foot = BestSpot(city.grid, kind.size, *area, roads);
            // Nothing has changed since the failed search, so more of this kind would fail too;
            // the next kind still gets its try.
            if (!foot) {
                Log::Info("[W3DCITY] decor {} #{}: het cho trong", kind.type, number);
                break;
            }
            AddDecor(city, kind, number, *foot);
        }
    }
}

}  // namespace Orvessa::Keepwright
