/*
 * Holds the stick in one direction after another, a quarter turn apart, until the hero has run or
 * four ways have failed.
 */
#include "autopilot/scenarios/touch/free_way.hpp"

namespace Orvessa::Keepwright {

StepsOf<FreeWay> FindFreeWay(const TouchTrial& trial, Vec2 direction, float seconds) {
    constexpr int kWays = 4;
    FreeWay way{.direction = direction};
    while (way.turns < kWays) {
        const Vec2 from = Probe::HeroPos();
        co_await trial.stick.Hold(way.direction, seconds);
        way.travel = Length(Probe::HeroPos() - from);
        if (HasRun(way.travel)) {
            break;
        }
        // (1, 0) becomes (0, 1), then (-1, 0); after four failures the first direction is back.
        way.direction = {-way.direction.y, way.direction.x};
        ++way.turns;
    }
    co_return way;
}

}  // namespace Orvessa::Keepwright
