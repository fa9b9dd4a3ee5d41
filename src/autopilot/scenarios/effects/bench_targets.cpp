/*
 * Picks the buildings of the current battle that lie within a band of distances from the hero and
 * gives them nearest first. Positions come in as points of the 2D view and are measured on the
 * ground of the 3D world.
 */
#include "autopilot/scenarios/effects/bench_targets.hpp"

#include <algorithm>

#include "base/pieces/building_points.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Over the ground of the 3D world.
std::optional<float> GroundDistance(Vec3 from, Vec3 to) {
    const std::optional<Vec3> start = ZARN_World3D::To3D(from);
    const std::optional<Vec3> end = ZARN_World3D::To3D(to);
    if (!start || !end) {
        return std::nullopt;
    }
    // Height is dropped: ground points (0, 0) and (3, 4) are 5 apart, however high they lie.
    return Distance(Vec3(start->x, 0, start->z), Vec3(end->x, 0, end->z));
}

}  // namespace

std::vector<BenchTarget> BenchTargets(Vec3 hero, float nearest, float farthest,
                                      const std::vector<Data::BuildingID>& also) {
    using enum Data::BuildingID;
    std::vector<Data::BuildingID> others{wall, decoration, obstacle};
    others.insert(others.end(), also.begin(), also.end());

    std::vector<BenchTarget> targets;
    for (const Stage::BattlePiece& piece : Stage::Buildings()) {
        const auto building = piece.node ? piece.node->Get<Building>() : Handle<Building>();
        if (!building || std::ranges::count(others, building->id) > 0) {
            continue;
        }
        const std::optional<float> distance = GroundDistance(hero, VisualCenter(*building));
        // Both bounds are exclusive, and a building without a 3D position is left out.
        if (distance && *distance > nearest && *distance < farthest) {
            targets.push_back({building, *distance});
        }
    }
    std::ranges::stable_sort(targets, {}, &BenchTarget::distance);
    return targets;
}

}  // namespace Orvessa::Keepwright
