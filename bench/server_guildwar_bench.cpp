// The server's start on a new database, and one attack of a computer player in a guild war. Players
// wait for answers meanwhile.
#include <benchmark/benchmark.h>

#include "server/guildwar/bots.hpp"
#include "tests/support/server/test_server.hpp"

namespace Orvessa::Testing {
namespace {

void start(benchmark::State& state) {
    for (auto _ : state) {
        const TestServer server({.seeds = {"clans", "stalls"}});
    }
}
BENCHMARK(start)->Name("server/start")->Iterations(5)->UseRealTime()->Unit(benchmark::kMillisecond);

void attack(benchmark::State& state) {
    constexpr double kUntilNextIsDue = 20.0;
    TestServer server({.seeds = {"quiet", "midgame", "sect", "guildcombat"}});
    for (auto _ : state) {
        state.PauseTiming();
        server.SkipSeconds(kUntilNextIsDue);
        state.ResumeTiming();
        server.Do(Keepwright::Server::AttackInWars);
    }
}
BENCHMARK(attack)
    ->Name("guildwar/attack")
    ->Iterations(50)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa::Testing
