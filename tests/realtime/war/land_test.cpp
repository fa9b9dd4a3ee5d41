// The land of a war, and the order in which its villages are built.
#include <gtest/gtest.h>

#include "core/files.hpp"
#include "realtime/war/ground/kv_bridge.hpp"
#include "realtime/war/ground/war_land.hpp"
#include "realtime/war/scene/growth.hpp"
#include "realtime/war/village/plot_queue.hpp"
#include "tests/support/core/folders.hpp"

namespace Orvessa::Keepwright {
namespace {

WarLand LandOfWar(int plotsInPlay) {
    const Bytes file =
        Files::Read(Testing::ContentFolder() / "ZARN_World3D/kv_map_7.bytes").value();
    return {.kvSeed = 7, .kvActive = plotsInPlay, .kvG = ZARN_KvGround::Load(file)};
}

TEST(WarLand, KnowsWhichPlotsAreInPlayAndWhichIsThePlayers) {
    WarLand land = LandOfWar(2);
    land.kvG->PlotTeam = {0, 1, 0, 0, 1, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0};
    for (int plot = 0; plot < 20; ++plot) {
        EXPECT_EQ(land.HasVillage(plot), plot != 3 && plot < 5) << plot;
    }
    EXPECT_FALSE(land.HasVillage(20));
    EXPECT_FALSE(land.HasVillage(-1));

    EXPECT_EQ(land.KvMyPlot({}, 0, std::nullopt), 0);
    EXPECT_EQ(land.KvMyPlot({}, 0, land.kvG->Plots[2].Ground()), 2);
    EXPECT_EQ(land.KvMyPlot({4}, 0, land.kvG->Plots[2].Ground()), 4);
    EXPECT_EQ(WarLand().KvMyPlot({}, 0, std::nullopt), -1);
}

TEST(WarLand, HasABridgeOverEachFordFromBankToBank) {
    const WarLand land = LandOfWar(10);
    const std::vector<KvBridge> bridges = PlanKvBridges(*land.kvG);
    EXPECT_EQ(bridges.size(), land.kvG->Fords.size());
    for (const KvBridge& bridge : bridges) {
        EXPECT_FALSE(land.kvG->KvWet(bridge.middle + bridge.along * bridge.half));
        EXPECT_FALSE(land.kvG->KvWet(bridge.middle - bridge.along * bridge.half));
        EXPECT_GT(bridge.DeckAt(bridge.middle, *land.kvG), land.kvG->SeaLevel + 1.5f);
        EXPECT_FALSE(bridge.DeckAt(bridge.middle + bridge.along * (bridge.half + 1), *land.kvG));
    }
}

TEST(WarLand, GrowsOnlyWhereNobodyWalksOrBuilds) {
    const WarLand land = LandOfWar(10);
    const std::vector<KvBridge> bridges = PlanKvBridges(*land.kvG);
    const WarGrowthPlan plan{*land.kvG, bridges, std::numeric_limits<int>::max()};
    EXPECT_TRUE(plan.Forest(0).empty());
    EXPECT_TRUE(plan.KvFieldScatter(-1).empty());
    for (const auto& growths :
         {plan.Forest(300), plan.KvRiverside(300), plan.KvFieldScatter(300)}) {
        EXPECT_GT(growths.size(), 100U);
        for (const WarGrowth& growth : growths) {
            EXPECT_FALSE(land.kvG->Road(growth.at.x, growth.at.z));
            for (const WarPoint& plot : land.kvG->Plots) {
                EXPECT_GE(Distance(plot.Ground(), growth.at), 28.0f);
            }
        }
    }
}

TEST(KvPlotQueue, BuildsTheOwnVillageFirstAndEachTownOnce) {
    KvPlotQueue queue;
    const auto town = [](int plot, int level, bool mine = false) {
        return KvPlotJob{.k = plot, .mine = mine, .lay = {{.level = level}}};
    };
    queue.Add(town(0, 1));
    queue.Add(town(1, 1));
    queue.Add(town(0, 2));
    queue.Add(town(5, 1, /*mine=*/true));

    std::vector<std::pair<int, int>> built;  // frame and plot
    for (int frame = 10; frame < 18; ++frame) {
        if (const KvPlotJob* job = queue.Next(frame)) {
            built.emplace_back(frame, job->k);
            EXPECT_EQ(job->lay.front().level, job->k == 0 ? 2 : 1);
        }
    }
    EXPECT_EQ(built, (std::vector<std::pair<int, int>>{{10, 5}, {12, 1}, {14, 0}}));

    queue.Add(town(1, 1));  // another plays there now, but the town is the same
    EXPECT_TRUE(queue.IsEmpty());
    queue.Add(town(1, 3));
    EXPECT_EQ(queue.Length(), 1);
    queue.Restart();
    EXPECT_EQ(queue.Length(), 3);
}

}  // namespace
}  // namespace Orvessa::Keepwright
