/*
 * Moves a point along a path at a steady pace and turns it the way it goes. `Take` sets the path,
 * and `Step` uses it up until `pi` has passed its last point.
 */
#include "home/hero/stroll.hpp"

#include "home/villagers/civ.hpp"

namespace Orvessa::Keepwright {

bool Stroll::Take(std::vector<Vec2> way) {
    constexpr float kNowhere = 0.1f;
    path = std::move(way);
    pi = 0;
    return !path.empty() && Distance(path.back(), pos) > kNowhere;
}

float Stroll::Step(float seconds, float metresPerCell, std::optional<Vec2> faced) {
    constexpr float kStanding = 0.05f;  // metres a second
    constexpr float kCloseBy = 0.5f;
    constexpr float kWalkingTurn = 540;  // degrees a second
    constexpr float kStandingTurn = 270;

    const Vec2 start = pos;
    // The budget is the frame's reach in cells: 0.1 seconds at 2 metres a cell give 0.155 / 2 =
    // 0.0775. What is left at a reached point goes into the next leg.
    for (float budget = seconds * MPS / metresPerCell; budget > 0 && !Arrived();) {
        const float distance = Distance(pos, path[pi]);
        pos = MoveTowards(pos, path[pi], budget);
        pi += distance <= budget;
        budget -= distance;
    }

    const float metres = Distance(start, pos) * metresPerCell;
    if (metres > kStanding * seconds) {
        yaw = MoveTowardsAngle(yaw, HeadingOf(pos - start), kWalkingTurn * seconds);
    } else if (faced && Distance(*faced, pos) > kCloseBy) {
        yaw = MoveTowardsAngle(yaw, HeadingOf(*faced - pos), kStandingTurn * seconds);
    }
    return metres;
}

}  // namespace Orvessa::Keepwright
