// A 3v3 match with six players: a tick and its snapshots stay under 0.3 ms.
#include <ctime>

#include <benchmark/benchmark.h>

#include "server/rooms/chest_match.hpp"
#include "sim/rooms/mp_core.hpp"
#include "tests/support/server/room_guest.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kPlayers = 6;

std::unique_ptr<Room> OpenMatch() {
    constexpr ChestMatchRules kRules{.teamSize = 3, .prepareSeconds = 1, .roundSeconds = 600};
    // One room serves all 9,000 iterations, so it is opened outside the timed loop.
    auto room = std::make_unique<Room>(
        NewRoom{.arena = ArenaOf({.spawnFromEdge = 6,
                                  .obstacles = {{.x = 20, .y = 14, .columns = 5, .rows = 2}}}),
                .mode = std::make_unique<ChestMatch>(RoomKey(), kRules, ChestMatch::Kind::Open)},
        RoomSettings{.bots = {Testing::RoomBot()}});
    // The account doubles as the peer number, and PressKeys later finds the seats by the same
    // numbers 1 to 6.
    for (int player = 1; player <= kPlayers; ++player) {
        room->Join({.account = player, .name = "Xa"}, /*peer=*/player);
    }
    return room;
}

/// They run in circles, and press whatever there is.
void PressKeys(Room& room, int tick) {
    for (int player = 1; player <= kPlayers; ++player) {
        // The players stand 60 apart on the circle and turn by 3 with each tick, so a full turn
        // takes 120 ticks. At tick 1, player 1 gets 63, and player 6 gets 363, which wraps to 3.
        const auto way = ZarnMpCore::DirectionOf((tick * 3 + player * 60) % 360);
        // 0x3F sets the six lowest button bits.
        const ZarnMpCore::Input input = ZarnMpCore::PushStick(way, 0x3F);
        room.SeatOf(player)->inputs.Take(
            {.seq = tick, .dx = input.dx, .dz = input.dz, .btn = input.btn});
    }
}

void match(benchmark::State& state) {
    const std::unique_ptr<Room> room = OpenMatch();
    int tick = 0;
    for (auto _ : state) {
        // Inputs go in before the tick that is to use them. The number starts at 1 and grows by
        // one, and serves both as the input sequence and as the snapshot number.
        PressKeys(*room, ++tick);
        room->Advance();
        benchmark::DoNotOptimize(room->Snapshots({.number = tick}));
    }
}
BENCHMARK(match)->Name("rooms/match")->Iterations(9000)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Orvessa::Keepwright::Server
