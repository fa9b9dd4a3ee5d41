/*
 * Watches the home town for 150 seconds and fails when no animal has appeared in that time. Every
 * 15 seconds it logs the animals, the alarm, the birds and the state of both kinds of town life.
 */
#include "autopilot/scenarios/town_life/phases.hpp"
#include "home/ambient/animals/animals.hpp"
#include "home/villagers/city_life.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

int BirdsInSight() {
    const Handle<Node> birds = Node::FindActive("~LIFE_birds");
    return birds ? birds->ChildCount() : 0;
}

}  // namespace

Steps RunLifeCheck(Autopilot& run) {
    constexpr int kLooks = 10;
    constexpr int kSecondsBetween = 15;
    constexpr int kPictureAt = 60;
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    // Spawned runs on from before, so only the difference to this value belongs to the check.
    const int before = ZARN_Animals::Spawned;
    for (int look = 1; look <= kLooks; ++look) {
        co_await Seconds(kSecondsBetween);
        const int seconds = look * kSecondsBetween;
        run.L("t={}s thu ra {} (cuoi: {}) | bao dong {} | chim {} | life {} | lang3D {}", seconds,
              ZARN_Animals::Spawned - before, ZARN_Animals::Last,
              Data::ToString(ZARN_CityLife::Level()), BirdsInSight(), Format::Bool(AmbientLifeOn()),
              Format::Bool(ZARN_W3DCity::Home()));
        // Holds at the fourth look, 4 * 15 = 60. The value has to stay a multiple of the interval,
        // or no picture is taken.
        if (seconds == kPictureAt) {
            co_await run.Shot("LIFE_60S");
        }
    }
    const int came = ZARN_Animals::Spawned - before;
    run.failed |= came == 0;
    run.L("RESULT: {} | thu ra {}", came > 0 ? "DONE" : "FAIL", came);
}

}  // namespace Orvessa::Keepwright
