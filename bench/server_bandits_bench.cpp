// One fight of a village against bandits, in the biggest town. The server answers nobody meanwhile.
#include <benchmark/benchmark.h>

#include "server/bandits/defence.hpp"
#include "tests/support/server/hero_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

void fight(benchmark::State& state) {
    Testing::TestServer server;
    Testing::HeroPlayer player(server);
    player.Grow(kTopLevel);
    server.Do([&](Realm& realm) {
        const BanditRaid raid{.bandits = WholeAt(BanditRulesOf(realm).bandits, kTopLevel)};
        for (auto _ : state) {
            benchmark::DoNotOptimize(
                DefendVillage(realm, player.Account(), raid, BanditTactic::HoldHall));
        }
    });
}
BENCHMARK(fight)->Name("bandits/fight")->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa::Keepwright::Server
