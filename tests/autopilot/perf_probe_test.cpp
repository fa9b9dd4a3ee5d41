/*
 * Checks the frame statistics on plain lists, then runs ZARN_PerfProbe in a scene for a counted
 * number of frames and reads its files back. A probe goes from Begin through the frames to End,
 * which writes the table of that run, adds a row to the summary in the same folder and returns
 * that row.
 */
#include "autopilot/recording/perf_probe.hpp"

#include <gmock/gmock.h>

#include "core/files.hpp"
#include "core/strings.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Keepwright {
namespace {

using Strings::Split;
using testing::HasSubstr;
using testing::StartsWith;

TEST(PerfStatistics, AreMinusOneWithoutAFrame) {
    EXPECT_EQ(Pct({}, 0.5f), -1);
    EXPECT_EQ(Avg({}), -1);
    EXPECT_EQ(AvgL({}), -1);
    // The largest of nothing is 0 here, unlike the -1 of the others.
    EXPECT_EQ(MaxL({}), 0);
    EXPECT_EQ(LowFps({}), -1);
}

TEST(PerfStatistics, RankAndAverageTheFrames) {
    // Sorted, the times are 1 to 4. Half of the last index, 3, is 1.5, which rounds to the even 2,
    // and there the 3 stands.
    EXPECT_EQ(Pct({4, 1, 3, 2}, 0.5f), 3) << "a half goes to the even neighbour";
    EXPECT_EQ(Pct({4, 1, 3, 2}, 1), 4);
    // The slowest hundredth is taken in whole frames. Of 150 that is one, of 100 ms, so 10 a
    // second; of 250 it is two, of 100 and 0 ms, so 50 ms on average and 20 a second.
    for (const auto& [frames, rate] : {std::pair(150, 10.0f), {250, 20.0f}}) {
        std::vector<float> times(frames, 0.0f);
        times[7] = 100;
        EXPECT_EQ(LowFps(times), rate) << "of " << frames;
    }
}

class PerfProbe : public Testing::SceneTest {
protected:
    std::vector<std::string> Lines(const std::string& file) const {
        return Split(Files::ReadText(folder / file).value_or(""), '\n');
    }

    Testing::TemporaryFolder folder;
};

TEST_F(PerfProbe, WritesARowForEachFrameAndOneForTheSummary) {
    Node::Create("sun")->Add<Light>();
    const Handle<ZARN_PerfProbe> probe = ZARN_PerfProbe::Begin("../a");
    RunFrames(31);
    const std::string summary = probe->End(folder.Path());
    RunFrames();
    EXPECT_FALSE(probe);

    const std::vector<std::string> frames = Lines("perf_.._a.csv");
    ASSERT_EQ(frames.size(), 1 + 28 + 1) << "three frames warm up, and the last line ends";
    EXPECT_THAT(frames[0], StartsWith("frame,dt_ms,cpu_ms,gpu_ms,draw,"));
    // Entry n holds frame n + 3. The scene's counts read -1 until they are first taken, which has
    // happened by frame 30.
    EXPECT_THAT(frames[1], StartsWith("4,"));
    EXPECT_THAT(frames[1], testing::EndsWith(",-1,0,-1,0.000"));
    EXPECT_THAT(frames[27], StartsWith("30,"));
    EXPECT_THAT(frames[27], testing::EndsWith(",0,0,1,0.000")) << "its lights are counted";
    EXPECT_THAT(summary, HasSubstr("\",28,"));
}

TEST_F(PerfProbe, AScanFindsWhatAdditiveSpritesCover) {
    Testing::LaunchWith({"-zarnperfscan", "1"});
    const Handle<Camera> camera = Node::Create("camera")->Add<Camera>();
    camera->GetNode()->SetPosition({0, 0, -10});
    camera->isMain = true;
    camera->orthographic = true;
    camera->orthographicSize = 1;
    camera->fixedAspect = 2.0f;  // the view is 4 by 2
    const SpriteOptions wholePixels{.pixelsPerUnit = 1};
    const auto glow =
        std::make_shared<Sprite>(std::make_shared<Texture>(Bitmap(1, 2)), wholePixels);
    // Each sprite covers 2 of the view's 8 square units, a quarter. Only the additive one counts,
    // or the share would be 0.5. Frame 30, entry 27, is the first with a scan.
    for (const char* material : {"ZARN_Additive", "Plain"}) {
        Node::Create(material)->Add<SpriteRenderer>(glow)->SetMaterial(
            std::make_shared<Material>(nullptr, material));
    }
    const Handle<ZARN_PerfProbe> probe = ZARN_PerfProbe::Begin("a");
    RunFrames(30);
    probe->End(folder.Path());
    EXPECT_THAT(Lines("perf_a.csv").at(26), testing::EndsWith(",0.000"));
    EXPECT_THAT(Lines("perf_a.csv").at(27), testing::EndsWith(",0.250"));
}

TEST_F(PerfProbe, EndedAtOnceItStillAddsARow) {
    const auto first = ZARN_PerfProbe::Begin("a")->End(folder.Path());
    const auto second = ZARN_PerfProbe::Begin("b")->End(folder.Path());
    // The header and the empty text after its line end, so no row for a frame. The summary
    // likewise has one header for both runs.
    EXPECT_EQ(Lines("perf_a.csv").size(), 2);
    const std::vector<std::string> summary = Lines("perf_summary.csv");
    ASSERT_EQ(summary.size(), 4);
    EXPECT_THAT(summary[0], StartsWith("tag,low1pct_fps,gc_kb_total,"));
    EXPECT_EQ(summary[1], first);
    EXPECT_EQ(summary[2], second);
    EXPECT_THAT(first, StartsWith("a,-1.0,0,0.0,0,\"peak"));
    // A file given as the folder makes End throw.
    EXPECT_THROW(ZARN_PerfProbe::Begin("c")->End(folder / "perf_a.csv"), std::runtime_error);
}

}  // namespace
}  // namespace Orvessa::Keepwright
