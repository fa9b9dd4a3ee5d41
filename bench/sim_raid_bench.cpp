// A full raid, with kept search trees and with the plain search. `raid/kept` is to stay under 250
// ms with no frame over 8 ms, at least 5 times as fast as `raid/plain`, and with the same `hash`.
#include <algorithm>
#include <ctime>
#include <utility>

#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "tests/support/sim/raid.hpp"

namespace Orvessa::Keepwright::Samples {
namespace {

void raid(benchmark::State& state, bool keepSearchTrees) {
    const Data::BattleReport report = Raid(1);
    std::clock_t worstFrame = 0;
    for (auto _ : state) {
        Replay replay(report, {.keepSearchTrees = keepSearchTrees});
        std::uint32_t hashes = 0;
        std::clock_t frameStart = std::clock();
        while (replay.Step()) {
            const std::clock_t now = std::clock();
            worstFrame = std::max(worstFrame, now - std::exchange(frameStart, now));
            if (replay.Played().frameCount % 100 == 0) {
                hashes ^= StateHash(replay.Played());
            }
        }
        state.SetLabel(fmt::format("hash {:08x}, {:.0f}% destroyed", hashes,
                                   replay.Played().percentage * 100.0));
    }
    state.counters["worst_frame_ms"] = 1000.0 * static_cast<double>(worstFrame) / CLOCKS_PER_SEC;
}
BENCHMARK_CAPTURE(raid, kept, true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(raid, plain, false)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace Orvessa::Keepwright::Samples
