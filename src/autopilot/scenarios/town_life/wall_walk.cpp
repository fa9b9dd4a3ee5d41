/*
 * Watches the villagers for 150 seconds and fails the run if a sample finds one on a wall cell.
 * The samples are counted elsewhere in walkCounts; this only clears, logs and judges them.
 */
#include "autopilot/scenarios/town_life/phases.hpp"
#include "home/villagers/city_life.hpp"
#include "home/villagers/path_search.hpp"

namespace Orvessa::Keepwright {

Steps RunWallWalk(Autopilot& run) {
    constexpr int kLooks = 10;
    constexpr int kSecondsBetween = 15;
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    co_await Seconds(5);
    // Cleared after the town has settled, so earlier samples do not count.
    walkCounts.WallSamples = 0;
    walkCounts.WallHits = 0;
    for (int look = 1; look <= kLooks; ++look) {
        co_await Seconds(kSecondsBetween);
        run.L("t={}s tren o tuong {} / {} mau | dan {} | khong duong {}", look * kSecondsBetween,
              walkCounts.WallHits, walkCounts.WallSamples, ZARN_CityLife::Count(),
              walkCounts.NoPath);
    }
    // No samples at all is a failure too: 0 of 400 passes, 0 of 0 does not.
    run.failed = run.failed || walkCounts.WallSamples == 0 || walkCounts.WallHits > 0;
    run.L("RESULT: {} | tren o tuong {} / {}{}", run.failed ? "FAIL" : "DONE", walkCounts.WallHits,
          walkCounts.WallSamples, SamplesSight() ? " (THUAT TOAN CU)" : "");
}

}  // namespace Orvessa::Keepwright
