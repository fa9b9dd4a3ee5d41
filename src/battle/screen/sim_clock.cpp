#include "battle/screen/sim_clock.hpp"

#include <optional>

#include "core/clock.hpp"
#include "core/log.hpp"
#include "core/numbers.hpp"
#include "data/constants.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The battle's clock follows game time, for runs that pass it faster or slower.
constexpr OnWhenOne AsksForGameTime{"-zarnsimgameclock"};

std::optional<bool> followsGameTime;
DateTime lastBaseTime;
double gameTimeAtBase = 0;

bool FollowsGameTime() {
    if (!followsGameTime) {
        followsGameTime = AsksForGameTime();
        if (*followsGameTime) {
            Log::Info("[ZARN] the battle clock follows game time");
        }
    }
    return *followsGameTime;
}

}  // namespace

DateTime ZARN_SimClock::Mark() {
    lastBaseTime = Clock::Now();
    gameTimeAtBase = Time::Now();
    return lastBaseTime;
}

TimeSpan ZARN_SimClock::Span(DateTime baseTime) {
    const TimeSpan onTheWall = Clock::Now() - baseTime;
    if (!FollowsGameTime()) {
        return onTheWall;
    }
    if (baseTime != lastBaseTime) {
        lastBaseTime = baseTime;
        gameTimeAtBase = Time::Now() - onTheWall.TotalSeconds();
    }
    return TimeSpan::FromSeconds(std::max(0.0, Time::Now() - gameTimeAtBase));
}

int ZARN_SimClock::FramesDue(double seconds) {
    // On a fixed step, time often falls on a frame exactly, and must not miss it by a rounding.
    constexpr double kRounding = 0.001;
    return FloorToInt(seconds / static_cast<double>(Data::battleFrameRate) + kRounding);
}

}  // namespace Orvessa::Keepwright
