// The land of a war, how it looks, and the order in which its villages are built.
#include <gtest/gtest.h>

#include "core/files.hpp"
#include "realtime/war/land/bridges.hpp"
#include "realtime/war/land/growth.hpp"
#include "realtime/war/land/kv_ground.hpp"
#include "realtime/war/land/war_villages.hpp"
#include "realtime/war/war.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/heroes/borrowed_content.hpp"
#include "tests/support/realtime/war_scene_test.hpp"
#include "world3d/city/kit_library.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::WarSceneTest;

WarLand LandOfWar(int plotsInPlay) {
    const Bytes file =
        Files::Read(Testing::ContentFolder() / "ZARN_World3D/kv_map_7.bytes").value();
    return {.kvSeed = 7, .kvActive = plotsInPlay, .kvG = ZARN_KvGround::Load(file)};
}

TEST(WarLand, KnowsWhichPlotsAreInPlayAndWhichIsThePlayers) {
    WarLand land = LandOfWar(2);
    // The number in play counts for each team. Team 0 has the plots 0, 2, 3 and team 1 has 1, 4, 5
    // at the front, so with two each the villages stand on 0, 2 and 1, 4. Plot 3 is already the
    // third of its team.
    land.kvG->PlotTeam = {0, 1, 0, 0, 1, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0};
    for (int plot = 0; plot < 20; ++plot) {
        EXPECT_EQ(land.HasVillage(plot), plot != 3 && plot < 5) << plot;
    }
    EXPECT_FALSE(land.HasVillage(20));
    EXPECT_FALSE(land.HasVillage(-1));

    // With nothing else known the player's plot is the first of the team. A place on plot 2 makes
    // it 2, but the plot 4 in the list outweighs the place. Without a land there is none, and the
    // answer is -1.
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
        // The deck is optional, and an empty one compares as less than any number. So this also
        // fails if there is no deck at the middle.
        EXPECT_GT(bridge.DeckAt(bridge.middle, *land.kvG), land.kvG->SeaLevel + 1.5f);
        EXPECT_FALSE(bridge.DeckAt(bridge.middle + bridge.along * (bridge.half + 1), *land.kvG));
    }
}

TEST(WarLand, ABrokenBridgeLeadsDownIntoTheRiverAndUpAgain) {
    constexpr float kStep = 0.25f;
    const WarLand land = LandOfWar(10);
    for (KvBridge& bridge : PlanKvBridges(*land.kvG)) {
        // Three metres of the deck remain at each end, the rest is broken out.
        bridge.gap = {{3, 2 * bridge.half - 3}};
        const auto heightAt = [&](float onward) {
            const MpPoint at = bridge.middle + bridge.along * (onward - bridge.half);
            // Whoever crosses walks on the deck where there is one and on the ground elsewhere, so
            // the height switches from one to the other at the edges of the gap.
            return bridge.DeckAt(at, *land.kvG).value_or(land.kvG->HeightAt(at.x, at.z));
        };
        EXPECT_FALSE(bridge.DeckAt(bridge.middle, *land.kvG));
        EXPECT_LT(heightAt(bridge.half), land.kvG->SeaLevel);
        for (float onward = kStep; onward < 2 * bridge.half; onward += kStep) {
            // The way is followed in steps of 25 cm, and none may rise or fall by more than 60 cm,
            // or soldiers would seem to jump at the broken edges.
            EXPECT_NEAR(heightAt(onward), heightAt(onward - kStep), 0.6f) << onward;
        }
    }
}

TEST(WarLand, GrowsOnlyWhereNobodyWalksOrBuilds) {
    const WarLand land = LandOfWar(10);
    const std::vector<KvBridge> bridges = PlanKvBridges(*land.kvG);
    // The last argument is the largest int, so that it does not limit what grows.
    const WarGrowthPlan plan{*land.kvG, bridges, std::numeric_limits<int>::max()};
    // Zero or a negative amount grows nothing.
    EXPECT_TRUE(plan.Forest(0).empty());
    EXPECT_TRUE(plan.KvFieldScatter(-1).empty());
    for (const auto& growths :
         {plan.Forest(300), plan.KvRiverside(300), plan.KvFieldScatter(300)}) {
        EXPECT_GT(growths.size(), 100U);
        for (const WarGrowth& growth : growths) {
            EXPECT_FALSE(land.kvG->Road(growth.at.x, growth.at.z));
            for (const WarPoint& plot : land.kvG->Plots) {
                // The 28 m around the middle of each plot stay free for the village, whether or
                // not the plot is in play.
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
    // A newer town for a plot that still waits takes the place of the older one, and it queues
    // behind plot 1. The player's own comes last here but is built first.
    queue.Add(town(0, 2));
    queue.Add(town(5, 1, /*mine=*/true));

    std::vector<std::pair<int, int>> built;  // frame and plot
    for (int frame = 10; frame < 18; ++frame) {
        // Next gives nothing in some frames: after each town one frame is left free, so the three
        // are built in frames 10, 12 and 14.
        if (const KvPlotJob* job = queue.Next(frame)) {
            built.emplace_back(frame, job->k);
            EXPECT_EQ(job->lay.front().level, job->k == 0 ? 2 : 1);
        }
    }
    EXPECT_EQ(built, (std::vector<std::pair<int, int>>{{10, 5}, {12, 1}, {14, 0}}));

    queue.Add(town(1, 1));  // another plays there now, but the town is the same
    EXPECT_TRUE(queue.IsEmpty());
    // A town is new if another one has already been known on its plot. The same level on plot 1 is
    // no change, and plot 7 had none before.
    EXPECT_FALSE(queue.IsNewTown(town(1, 1)));
    EXPECT_FALSE(queue.IsNewTown(town(7, 1))) << "the first there";
    EXPECT_TRUE(queue.IsNewTown(town(1, 3)));
    queue.Add(town(1, 3));
    EXPECT_EQ(queue.Length(), 1);
    queue.Restart();
    // A restart queues all three known towns again, the plots 5, 1 and 0. Plot 1 was waiting
    // already and is not counted twice.
    EXPECT_EQ(queue.Length(), 3);
}

TEST_F(WarSceneTest, LandRiverAndSeaShowWithoutAHole) {
    ShowGround();
    const struct {
        const char* name;
        Vec3 from;
        Vec3 at;
    } views[] = {
        {"war_ground_all", {240, 330, -120}, {240, 0, 170}},
        {"war_ground_coast", {200, 60, -40}, {240, 0, 60}},
        {"war_ground_river", {190, 40, 90}, {245, 0, 130}},
        {"war_ground_mountains", {240, 70, 170}, {180, 20, 300}},
        {"war_ground_plot", {128, 45, 20}, {128, 4, 74}},
    };
    for (const auto& view : views) {
        LookFrom(view.from, view.at);
        Photograph(view.name);
    }
}

TEST_F(WarSceneTest, NormalMapsGiveTheGroundRelief) {
    LookFrom({128, 14, 55}, {128, 4, 74});
    const auto look = [this] {
        const Handle<Node> land = Node::Create("land", root);
        // The land is built anew for each picture, so that the materials are made from the content
        // as it is at that moment.
        ground->Build(land, WarTerrainMaterial(true), WarWaterMaterial(), KitLibrary::Layer);
        const Bitmap picture = Draw();
        land->DestroyNow();
        return picture;
    };
    const Bitmap plain = look();

    Bitmap ridges(64, 64, {64, 128, 230, 255});
    for (int y = 0; y < 64; ++y) {
        for (int x = 0; x < 32; ++x) {
            ridges.At(x, y).r = 192;
        }
    }
    // The borrowed content has to exist until the second picture is drawn, since the normal map is
    // read from it.
    const Testing::BorrowedContent content;
    content.Write("ZARN_World3D/kv_ph_grass_n.png", ridges.EncodePng());
    const Bitmap bumpy = look();
    Testing::KeepPicture(bumpy, "war_ground_relief");
    int changed = 0;
    for (int y = 0; y < plain.Height(); ++y) {
        for (int x = 0; x < plain.Width(); ++x) {
            // Differences of up to 8 in green are taken as noise and do not count as relief.
            changed += std::abs(plain.At(x, y).g - bumpy.At(x, y).g) > 8 ? 1 : 0;
        }
    }
    EXPECT_GT(changed, plain.Width() * plain.Height() / 10);
}

}  // namespace
}  // namespace Orvessa::Keepwright
