// A battlefield with 20 heroes and up to 120 soldiers. `battlefield/tick` is to stay under 1 ms, at
// worst 8, and `battlefield/snapshot` under 2,500 bytes.
#include <benchmark/benchmark.h>

#include "tests/support/server/battlefield_match.hpp"

namespace Orvessa::Testing {
namespace {

/// In the thick of it, with one player among the bots.
std::unique_ptr<BattlefieldMatch> ThickBattle() {
    constexpr int kSoldiers = 120;
    constexpr int kPeer = 1;
    BattlefieldTables tables;
    tables.rules.waves.melee = 8;
    tables.rules.waves.archers = 6;
    tables.rules.waves.mostInLane = 20;
    // The changed tables must be complete here, because the match is built from them.
    auto match = std::make_unique<BattlefieldMatch>(1, tables);
    match->room->Join({.account = 1, .name = "Xa"}, kPeer);
    // Plays on until the field holds at least 120 soldiers, so both benchmarks start in a full
    // battle and the quiet opening stays out of the timed loop.
    while (match->mode->Ground().soldiers.size() < kSoldiers) {
        match->Advance();
    }
    return match;
}

void tick(benchmark::State& state) {
    const auto match = ThickBattle();
    double worst = 0.0;
    std::size_t soldiers = 0;
    for (auto _ : state) {
        const std::clock_t start = std::clock();
        match->Advance();
        // Processor time of the process, in seconds. The maximum keeps a single slow tick visible
        // that the mean over 3,000 would hide.
        worst = std::max(worst, static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC);
        soldiers += match->mode->Ground().soldiers.size();
    }
    state.counters["worst_ms"] = 1000.0 * worst;
    // The mean number of soldiers after a tick; it tells whether the battle stayed full while it
    // was timed.
    state.counters["soldiers"] =
        static_cast<double>(soldiers) / static_cast<double>(state.iterations());
}
BENCHMARK(tick)->Name("battlefield/tick")->Iterations(3000)->Unit(benchmark::kMicrosecond);

void snapshot(benchmark::State& state) {
    const auto match = ThickBattle();
    std::size_t bytes = 0;
    std::size_t most = 0;
    for (auto _ : state) {
        // The battle has to move on for the snapshots to differ, but that tick is left out of the
        // time.
        state.PauseTiming();
        match->Advance();
        state.ResumeTiming();
        // Serialization is part of the timed work. `at` throws if the room gives no snapshot, and
        // only the first one is measured.
        const std::size_t size = match->room->Snapshots({}).at(0).message.ToArray().size();
        bytes += size;
        most = std::max(most, size);
    }
    state.counters["bytes"] = static_cast<double>(bytes) / static_cast<double>(state.iterations());
    state.counters["most_bytes"] = static_cast<double>(most);
}
BENCHMARK(snapshot)->Name("battlefield/snapshot")->Iterations(3000)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Orvessa::Testing
