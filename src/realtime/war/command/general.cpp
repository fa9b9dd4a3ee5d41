#include "realtime/war/command/general.hpp"

#include "sim/war/ford_router.hpp"

namespace Orvessa::Keepwright {

void WarGeneral::KvHeroCommand(const WarMap* map, MpPoint from, MpPoint to) {
    kvHeroWay.clear();
    if (map != nullptr) {
        KvRoute(*map, from, to, kvHeroWay);
    } else {
        kvHeroWay.push_back(to);
    }
}

WarGeneral::Steering WarGeneral::KvHeroSteer(const Now& now) {
    constexpr float kStickAtRest = 0.1f;
    if (!now.alive) {
        kvHeroWay.clear();
    }
    const bool byHand = now.joy.Length() > kStickAtRest;
    if (byHand || (now.fights && !kvHeroWay.empty())) {
        return {.joy = now.joy, .mvHas = !kvHeroWay.empty()};
    }
    DropReached(now.at);
    if (kvHeroWay.empty()) {
        return {.joy = now.joy};
    }
    return {.joy = Direction(kvHeroWay.front() - now.at), .mvHas = true};
}

void WarGeneral::DropReached(MpPoint at) {
    constexpr float kAtTheEnd = 0.6f;  // metres
    constexpr float kOnTheWay = 2.2f;
    while (!kvHeroWay.empty() &&
           Distance(at, kvHeroWay.front()) < (kvHeroWay.size() == 1 ? kAtTheEnd : kOnTheWay)) {
        kvHeroWay.erase(kvHeroWay.begin());
    }
}

}  // namespace Orvessa::Keepwright
