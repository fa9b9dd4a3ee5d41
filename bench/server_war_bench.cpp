// What a war costs the server: a room with about 900 soldiers and one player, where a tick takes 1
// ms on average and none over 8 ms. And whole wars of 20 computer players, one for each seed: who
// wins them, and whether they stay lively.
//
//     keepwright-bench --benchmark_filter=war/whole --benchmark_counters_tabular=true
#include <algorithm>
#include <ctime>

#include <benchmark/benchmark.h>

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

// Gives the room, and through `mode` a plain pointer to the war inside it. The room owns the war,
// so the pointer is valid only while the room lives.
std::unique_ptr<Room> OpenWar(Realm& realm, WarRoom*& mode) {
    constexpr int kSquadsOfABot = 10;
    constexpr int kEndless = 1'000'000;
    Kharu::Rules rules = WarRulesOf(realm);
    rules.bots.squads = kSquadsOfABot;
    rules.gold.atStart = kEndless;
    auto war = std::make_unique<WarRoom>(WarLandOf(realm), rules);
    // Has to be taken before the war is moved into the room, which leaves `war` empty.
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
        // Declared before the room, so that the room is destroyed first and the server last.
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
            // `exchange` stores the new reading and gives back the old one, so each interval
            // begins where the last one ended. The count of soldiers below therefore falls into
            // the interval of the next tick.
            worst = std::max(worst, now - std::exchange(last, now));
            for (const int squad : mode->TheWar().troops.living) {
                soldiers += Count(mode->TheWar().troops.squads[squad].men);
            }
        }
        const double clocksAMillisecond = CLOCKS_PER_SEC / 1000.0;
        // 9,000 ticks for five minutes are 30 a second. The mean spans all intervals from `start`
        // to the last reading, snapshots included.
        state.counters["tick_ms"] =
            static_cast<double>(last - start) / clocksAMillisecond / kTicksOfFiveMinutes;
        state.counters["worst_ms"] = static_cast<double>(worst) / clocksAMillisecond;
        state.counters["soldiers"] = static_cast<double>(soldiers) / kTicksOfFiveMinutes;
    }
}
BENCHMARK(tick)->Name("war/tick")->Unit(benchmark::kMillisecond)->Iterations(1);

constexpr int kHallLevel = 5;

/// When armies attacked, and when villages fell. Times are in seconds.
class Chronicle {
public:
    void Write(const Kharu::War& war) {
        CountAttacks(war);
        for (int number = 0; number < Count(war.villages.all); ++number) {
            const Kharu::Village& village = war.villages.all[number];
            Siege& siege = sieges_[number];
            // Comes before the check for a fall, so that the last blow still counts towards the
            // siege it ends.
            siege.Follow(village.attackedAt);
            // Counts a village once: the flag is set at the first sight of the fall and stays set.
            // A village that still stands does not touch the flag, as the left side fails first.
            if (village.fallen && !std::exchange(siege.isOver, true)) {
                lastFall_ = war.seconds;
                held_.push_back(war.seconds - siege.begunAt);
                ++falls_.at(village.team);
            }
        }
        for (std::size_t lord = 0; lord < war.lords.size(); ++lord) {
            // Generals who are down during the preparation do not count. Only the change from up
            // to down adds one, so a general who lies for 50 ticks is one fall.
            const bool isDown = war.lords[lord].general.isDown && !war.IsPreparing();
            const bool wasDown = std::exchange(isDown_[lord], isDown);
            generals_ += isDown && !wasDown ? 1 : 0;
        }
    }

    void Report(const Kharu::War& war, benchmark::UserCounters& counters);

private:
    /// Blows on a village without a long pause.
    struct Siege {
        // Far enough in the past that the first blow of a war begins a siege.
        double begunAt = -1e9;
        double lastBlowAt = -1e9;
        bool isOver = false;  ///< the village has fallen

        void Follow(double blowAt) {
            constexpr double kPause = 12.0;
            // A gap of more than 12 seconds begins a new siege. After blows at 100 and 108, one at
            // 119 belongs to the same siege, while one at 121 starts another. Seeing the same blow
            // again on later ticks changes nothing.
            if (blowAt > lastBlowAt + kPause) {
                begunAt = blowAt;
            }
            lastBlowAt = blowAt;
        }
    };

    /// An attack begins when three squads of a lord are on the enemy's side of the land, and is
    /// over when none is left there.
    void CountAttacks(const Kharu::War& war) {
        constexpr int kArmy = 3;
        std::vector<int> abroad(war.lords.size());
        for (const int number : war.troops.living) {
            const Kharu::Squad& squad = war.troops.squads[number];
            const bool isLeft = war.troops.PlaceOf(squad).x < war.map.SizeX / 2;
            // Team 1 is abroad on the left half and the other team on the right half. Squads
            // without a lord are passed over before their lord is used as an index.
            if (squad.lord != Kharu::Squad::kNobody && isLeft == (squad.team == 1)) {
                ++abroad[squad.lord];
            }
        }
        for (std::size_t lord = 0; lord < abroad.size(); ++lord) {
            // Starting takes three squads but ending takes none left, so small losses do not split
            // an attack. Counts of 3, 1, 3 are one attack; counts of 3, 0, 3 are two.
            if (abroad[lord] >= kArmy && !std::exchange(attacks_[lord], true)) {
                begun_.push_back(war.seconds);
            }
            attacks_[lord] = attacks_[lord] && abroad[lord] > 0;
        }
    }

    std::map<std::size_t, bool> attacks_;  ///< whether a lord's army does
    // Start times in seconds, over all lords together, in the order they happened.
    std::vector<double> begun_;
    std::map<int, Siege> sieges_;  ///< by village
    std::vector<double> held_;     ///< for how long those that fell had been under attack
    std::map<std::size_t, bool> isDown_;
    int generals_ = 0;  ///< how often one fell
    std::array<int, 2> falls_{};
    double lastFall_ = 0.0;
};

void Chronicle::Report(const Kharu::War& war, benchmark::UserCounters& counters) {
    constexpr double kMinute = 60.0;
    constexpr double kTenMinutes = 10 * kMinute;
    // Reads the result without a check, so the war must have ended before Report is called.
    counters["winner"] = war.result->winner;
    counters["minutes"] = war.seconds / kMinute;
    counters["last_fall"] = lastFall_ / kMinute;
    counters["fallen_0"] = falls_[0];
    counters["fallen_1"] = falls_[1];
    std::ranges::sort(held_);
    // The median siege in seconds, or the upper of the two middle values for an even number; 0 if
    // no village fell.
    counters["held"] = held_.empty() ? 0.0 : held_[held_.size() / 2];
    counters["generals"] = generals_;
    counters["attacks"] = static_cast<double>(begun_.size());
    // Attacks begun in the last ten minutes, which shows whether a long war went quiet. In a war
    // shorter than that the limit is negative, so all of them count.
    counters["last_attacks"] = static_cast<double>(
        std::ranges::count_if(begun_, [&](double at) { return at > war.seconds - kTenMinutes; }));
}

void whole(benchmark::State& state) {
    const auto seed = static_cast<std::uint64_t>(state.range(0));
    for (auto _ : state) {
        Testing::TestServer server;
        std::unique_ptr<Room> room;
        WarRoom* mode = nullptr;
        server.Do([&](Realm& realm) {
            auto war = std::make_unique<WarRoom>(WarLandOf(realm), WarRulesOf(realm));
            // The war must begin while it is still held here, before it moves into the room. The
            // same seed goes to the players, the war and the room.
            war->Begin(BotWar(realm, WarRulesOf(realm), kHallLevel, seed), seed);
            mode = war.get();
            room = std::make_unique<Room>(
                NewRoom{.arena = RoomArena{.grid = WarLandOf(realm)->grid}, .mode = std::move(war)},
                RoomSettings{.number = 1, .seed = seed, .bots = BotIdentities(realm)});
        });
        Chronicle chronicle;
        std::clock_t worst = 0;
        // Runs as many ticks as the war needs; there is no limit on their number.
        while (!mode->IsOver()) {
            const std::clock_t start = std::clock();
            room->Advance();
            // Covers the tick alone; the chronicle is written after the clock has been read.
            worst = std::max(worst, std::clock() - start);
            chronicle.Write(mode->TheWar());
        }
        chronicle.Report(mode->TheWar(), state.counters);
        state.counters["worst_ms"] = static_cast<double>(worst) * 1000.0 / CLOCKS_PER_SEC;
    }
}
// Forty runs with seeds 1 to 40, one war in each, so each row of counters describes a single war.
// The time in seconds includes setting up the server.
BENCHMARK(whole)->Name("war/whole")->Unit(benchmark::kSecond)->Iterations(1)->DenseRange(1, 40);

}  // namespace
}  // namespace Orvessa::Keepwright::Server
