// A war room with about 900 soldiers and one player: 1 ms a tick on average, and none over 8 ms.
#include <algorithm>
#include <ctime>

#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "core/numbers.hpp"
#include "server/accounts/seeds.hpp"
#include "server/rooms/identity.hpp"
#include "server/rooms/room.hpp"
#include "server/war/musters.hpp"
#include "server/war/war_room.hpp"
#include "tests/support/server/test_server.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kPeer = 1;

std::unique_ptr<Room> OpenWar(Realm& realm, WarRoom*& mode) {
    constexpr int kSquadsOfABot = 10;
    constexpr int kEndless = 1'000'000;
    Kharu::Rules rules = WarRulesOf(realm);
    rules.bots.squads = kSquadsOfABot;
    rules.gold.atStart = kEndless;
    auto war = std::make_unique<WarRoom>(WarLandOf(realm), rules);
    mode = war.get();
    auto room = std::make_unique<Room>(
        NewRoom{.arena = RoomArena{.grid = WarLandOf(realm)->grid}, .mode = std::move(war)},
        RoomSettings{.number = 1, .bots = BotIdentities(realm)});
    const HeroIdentity player = IdentityOf(realm, PlantPlayer(realm));
    room->Expect(realm, player.account);
    benchmark::DoNotOptimize(room->Joined(room->Join(player, kPeer)));
    return room;
}

void tick(benchmark::State& state) {
    constexpr int kTicksOfFiveMinutes = 9000;
    for (auto _ : state) {
        state.PauseTiming();
        Testing::TestServer server({.seeds = {"warlord"}});
        std::unique_ptr<Room> room;
        WarRoom* mode = nullptr;
        server.Do([&](Realm& realm) { room = OpenWar(realm, mode); });
        std::clock_t worst = 0;
        std::int64_t soldiers = 0;
        state.ResumeTiming();
        const std::clock_t start = std::clock();
        std::clock_t last = start;
        for (int number = 0; number < kTicksOfFiveMinutes; ++number) {
            room->Advance();
            benchmark::DoNotOptimize(room->Snapshots({.number = number}));
            const std::clock_t now = std::clock();
            worst = std::max(worst, now - std::exchange(last, now));
            for (const int squad : mode->TheWar().troops.living) {
                soldiers += Count(mode->TheWar().troops.squads[squad].men);
            }
        }
        const double clocksAMillisecond = CLOCKS_PER_SEC / 1000.0;
        state.counters["tick_ms"] =
            static_cast<double>(last - start) / clocksAMillisecond / kTicksOfFiveMinutes;
        state.counters["worst_ms"] = static_cast<double>(worst) / clocksAMillisecond;
        state.counters["soldiers"] = static_cast<double>(soldiers) / kTicksOfFiveMinutes;
    }
}
BENCHMARK(tick)->Name("war/tick")->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
}  // namespace Orvessa::Keepwright::Server
