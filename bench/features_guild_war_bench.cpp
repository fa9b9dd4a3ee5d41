/*
 * Times a rebuild of the guild war map together with the frame that follows it. The state is
 * placed in the static member once, before the screen opens, and each iteration rebuilds from that
 * same state.
 */
#include <benchmark/benchmark.h>

#include "engine/assets/resources.hpp"
#include "engine/frame.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/scenes.hpp"
#include "features/guildwar/guild_war.hpp"
#include "tests/support/core/folders.hpp"

namespace Orvessa::Keepwright {
namespace {

std::vector<ZarnGwarMember> Side(std::int64_t firstId) {
    constexpr int kBases = 20;
    std::vector<ZarnGwarMember> side;
    for (int i = 0; i < kBases; ++i) {
        // With 20 bases, `th` climbs by one every second base, from 1 to 10, and `num` runs from 1
        // to 20. The two sides get ids 100 to 119 and 200 to 219, which do not overlap.
        side.push_back(
            {.id = firstId + i, .name = "Lan", .th = 1 + i / 2, .best = 5, .num = i + 1});
    }
    return side;
}

/// The map of 40 bases. Includes the whole frame that lays it out and paints it.
void RebuildWarMap(benchmark::State& state) {
    Resources::SetFolder(Testing::ContentFolder());
    Graphics::Settings().drawMode = DrawMode::OnDemand;
    ZARN_GuildWarUI::war.state =
        ZarnGwarState{.inClan = true, .size = 20, .enemies = Side(100), .allies = Side(200)};
    ZARN_GuildWarUI::Open();
    for (auto _ : state) {
        ZARN_GuildWarUI::Rebuild();
        Frame::Run();
    }
    Scenes::DestroyEverything();
}
BENCHMARK(RebuildWarMap)->Name("guild_war/rebuild")->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa::Keepwright
