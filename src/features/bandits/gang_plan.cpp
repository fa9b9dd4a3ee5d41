/*
 * Works out, from the village's extent and a raid's status alone, where its bandits start and stop
 * and where the hero waits. It keeps no state: SideOf settles the side, and Before turns it into
 * points outside the village, once for the hero and twice for each bandit shown.
 */
#include "features/bandits/gang_plan.hpp"

#include <functional>

#include "core/random.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::TownSide;

constexpr int kMostShown = 10;
constexpr float kGuardDistance = 1.5f;
constexpr float kStopDistance = 3.5f;
constexpr float kStartDistance = 9.0f;

/// A point before one side of the village: `along` runs from 0 to 1.
Vec2 Before(const Data::VillageExtent& village, TownSide side, float along, float distance) {
    const Vec2 first(village.minX, village.minY);
    const Vec2 last(village.maxX, village.maxY);
    const Vec2 on = first + (last - first) * along;
    switch (side) {
        case TownSide::South:
            return {on.x, first.y - distance};
        case TownSide::North:
            return {on.x, last.y + distance};
        case TownSide::West:
            return {first.x - distance, on.y};
        default:
            return {last.x + distance, on.y};
    }
}

bool IsAcross(TownSide side) {
    return side == TownSide::South || side == TownSide::North;
}

}  // namespace

TownSide SideOf(const ZarnBanditStatus& status) {
    const bool isKnown = status.side >= 0 && status.side <= static_cast<int>(TownSide::East);
    return isKnown ? static_cast<TownSide>(status.side) : TownSide::East;
}

GangPlan PlanGang(const Data::VillageExtent& village, const ZarnBanditStatus& status) {
    const TownSide side = SideOf(status);
    GangPlan plan;
    // The middle is a whole cell.
    plan.guardCenter = Vec2((village.minX + village.maxX) / 2, (village.minY + village.maxY) / 2);
    // Of this point off the corner, only the distance from the village is kept; the other
    // coordinate then comes from guardCenter. West of a village from (0, 0) to (40, 20), that is
    // (-1.5, 0) and then (-1.5, 10).
    plan.heroGuard = Before(village, side, 0, kGuardDistance);
    (IsAcross(side) ? plan.heroGuard.x : plan.heroGuard.y) =
        IsAcross(side) ? plan.guardCenter.x : plan.guardCenter.y;

    Random jitter(std::hash<std::string>()(status.uid));
    const int shown = std::min(status.bandits, kMostShown);
    for (int index = 0; index < shown; ++index) {
        const float along =
            shown < 2 ? 0.5f : static_cast<float>(index) / static_cast<float>(shown - 1);
        // Start and stop share the same along, so the bandits walk straight at the village and
        // their ways do not cross.
        plan.ways.push_back({Before(village, side, along, kStartDistance),
                             Before(village, side, along, kStopDistance + jitter.Value())});
    }
    return plan;
}

}  // namespace Orvessa::Keepwright
