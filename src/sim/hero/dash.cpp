/*
 * Turns a target point into a timed glide and then plays it out over the following frames.
 * ZarnStartDash probes the ground once and stores start, end, elapsed time and duration on the
 * unit. AdvanceDash only interpolates between those stored points and does not look at the terrain
 * again. A positive zarnDashDur marks a running dash, and arrival sets it back to zero.
 */
#include "sim/hero/dash.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Sim {
namespace {

constexpr double kStopShortCells = 1.2;
constexpr double kShortestCells = 0.3;
constexpr double kProbeCells = 0.25;
// Lets the last probe run when rounding leaves the wanted length a hair under a multiple of the
// step.
constexpr double kProbeSlack = 0.000001;
constexpr double kShortestSeconds = 0.2;

BattleVector2 LastFreePoint(const Terrain& terrain, BattleVector2 start, BattleVector2 direction,
                            double cells) {
    BattleVector2 end = start;
    for (double probe = kProbeCells; probe <= cells + kProbeSlack; probe += kProbeCells) {
        const BattleVector2 point = start + direction * (static_cast<float>(probe) * kCell);
        if (terrain.ZarnIsBlockedWorld(point) || !terrain.ZarnWalkable(point)) {
            break;
        }
        end = point;
    }
    return end;
}

}  // namespace

void ZarnStartDash(BattleState& battle, Unit& hero, BattleVector2 target,
                   const Data::ZarnHeroSlot& skill) {
    const BattleVector2 start = hero.position;
    const float distance = start.DistanceTo(target);
    const double wanted =
        std::min<double>(skill.dashCells, static_cast<double>(distance) / kCell - kStopShortCells);
    // A hero standing on its target wants -1.2 cells and leaves here, so the division by distance
    // below never meets zero.
    if (!std::isfinite(distance) || wanted < kShortestCells) {
        return;
    }
    const BattleVector2 end =
        LastFreePoint(battle.terrain, start, (target - start) / distance, wanted);
    const double cells = start.DistanceTo(end) / kCell;
    // The probes round down to quarter cells: 0.4 wanted cells yield 0.25, which is too short
    // after all.
    if (cells < kShortestCells) {
        return;
    }

    hero.zarnDashFrom = start;
    hero.zarnDashTo = end;
    hero.zarnDashT = 0.0;
    hero.zarnDashDur = std::max<double>(kShortestSeconds, skill.castTime);
    hero.Disengage();
    ++battle.stats.zarnDashes;
    battle.stats.zarnDashCellsTotal += cells;
    battle.stats.zarnDashCellsMax = std::max(battle.stats.zarnDashCellsMax, cells);
}

void AdvanceDash(Unit& hero, double dt) {
    if (hero.zarnDashDur <= 0.0) {
        return;
    }
    hero.zarnDashT += dt;
    const auto share = static_cast<float>(std::min(1.0, hero.zarnDashT / hero.zarnDashDur));
    hero.position = BattleVector2::LerpUnclamped(hero.zarnDashFrom, hero.zarnDashTo, share);
    if (share >= 1.0f) {
        hero.zarnDashDur = 0.0;
    }
}

}  // namespace Orvessa::Keepwright::Sim
