/*
 * Checks how picture quality is chosen and measured. The tier tests set the platform and the
 * launch options first, since Init reads them, and then look at the global settings, the log and a
 * statistics file. The tests in the middle feed made-up frame times to the calculators without any
 * scene. The last one compares pixels drawn before and after the cinematic look is switched on.
 */
#include <gmock/gmock.h>

#include "core/files.hpp"
#include "core/strings.hpp"
#include "engine/assets/resources.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "services/quality/platform_hd.hpp"
#include "services/quality/quality_jump.hpp"
#include "services/quality/quality_settings.hpp"
#include "services/quality/web_env.hpp"
#include "services/quality/web_quality.hpp"
#include "stage/stage.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/pixel_test.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Keepwright {
namespace {

using Tiers = Testing::PixelTest;

TEST_F(Tiers, ACrashedPhoneBrowserStepsDown) {
    Platform() = {.kind = PlatformKind::Web, .mobileBrowser = true};
    // Neither the stored 45 nor the 0 from the options becomes the frame rate; on this device the
    // target is 30.
    Preferences::SetInt("zarn_fps", 45);
    Testing::LaunchWith({"-zarnios", "1", "-zarnwebcrash", "7", "-zarnfps", "0"});
    ZARN_WebQuality::Init();
    EXPECT_EQ(ZARN_WebEnv::Flags(), 7);
    EXPECT_EQ(Application::targetFrameRate, 30);
    EXPECT_EQ(Graphics::Settings().screenSamples, 2);
    EXPECT_EQ(Graphics::Settings().pointLights, 2);
    EXPECT_TRUE(
        logs.Has("[WEBQ] tier HIGH | shadows Disable Medium dist 50 casc 1 | lodBias 1.5 | "
                 "AA 2 | texMip 1 | civ x0.5 | DPR cap 2.0"));
}

TEST_F(Tiers, ADesktopIsLeftAloneUnlessATierIsAskedFor) {
    Testing::LaunchWith({});
    ZARN_PlatformHD::Init();
    ZARN_WebQuality::Init();
    // On a desktop without options neither service creates its instance, so settings stay as they
    // were.
    EXPECT_FALSE(ZARN_PlatformHD::I || ZARN_WebQuality::I);

    Testing::LaunchWith({"-zarnwebtier", "low"});
    ZARN_WebQuality::Init();
    // Just over five seconds, enough for one line of statistics and not two. Steady frames of 20
    // ms make both the average and the low 50 per second.
    RunFor(5.1f);
    EXPECT_EQ(Quality::Get().shadows, ShadowMode::HardOnly);
    EXPECT_EQ(Application::targetFrameRate, 0);
    EXPECT_EQ(logs.Count("| avg 50.0 1%low 50.0 max 20 ms"), 1);
}

TEST_F(Tiers, APhoneWritesStatisticsAndUnloadsOnceAfterABriefBattle) {
    const Testing::TemporaryFolder folder;
    Platform().kind = PlatformKind::Android;
    Testing::LaunchWith({"-zarnplatcsv", (folder / "rows.csv").string(), "-zarnrscale", "fixed:0.3",
                         "-zarnwarmup", "1"});
    ZARN_PlatformHD::Init();
    Stage::SetShowing(Stage::View::Battle, true);
    RunFor(1);
    // The 0.3 asked for is raised to 0.5, the smallest scale seen here, and the same 0.50 stands
    // in the file's row.
    EXPECT_EQ(Graphics::Settings().renderScale, 0.5f);
    Stage::SetShowing(Stage::View::Battle, false);
    // The unloading waits for a while after the battle: nothing has happened after 1.9 seconds,
    // and after 9.2 it has happened exactly once.
    RunFor(1.9f);
    EXPECT_EQ(ZARN_PlatformHD::Unloads, 0);
    RunFor(7.3f);
    EXPECT_EQ(ZARN_PlatformHD::Unloads, 1);
    EXPECT_GT(Asset::All<Shader>().size(), 5u);

    const auto rows = Strings::Words(Files::ReadText(folder / "rows.csv").value(), "\n");
    // A heading and two rows from 1 + 1.9 + 7.3 = 10.2 seconds.
    ASSERT_EQ(rows.size(), 3u);
    EXPECT_EQ(Strings::Split(rows[0], ',').size(), 30u);
    EXPECT_THAT(rows[2], testing::ContainsRegex(",50.0,50.0,20.0,[0-9.]+,0.00,0.50,"));
}

TEST(FrameWindow, TheLowIsOfTheSlowestHundredth) {
    FrameWindow frames;
    for (int frame = 0; frame < 250; ++frame) {
        // A hundredth of 250 frames is 2.5, cut down to the two slowest, 0.3 and 0.1 seconds.
        // Their mean of 0.2 gives 5 frames per second; a third frame would spoil the number.
        frames.Add(frame == 7 ? 0.3f : frame == 99 ? 0.1f : 0.01f, {});
    }
    EXPECT_NEAR(frames.LowFps(), 5, 1e-3);
}

TEST(FrameWindow, TheProcessorsTimeLeavesOutTheWaitForTheNextFrame) {
    FrameWindow frames;
    // The frames last 20 ms, but work fills just 4 and 6 of them, so the mean is 5.
    frames.Add(0.02f, {.workMilliseconds = 4});
    frames.Add(0.02f, {.workMilliseconds = 6});
    EXPECT_EQ(frames.CpuMs(), 5);
}

TEST(RenderScaleControl, StepsOnlyAfterThreeSecondsOfOneKind) {
    // A load of 35 ms counts towards a lower scale, 20 ms towards a higher one, and 30 ms sets the
    // count back. So 2 seconds, a break and 2 more change nothing, and the third in a row lowers
    // it to 0.95. The way back up is slower: not after 4 seconds, but by the fifth.
    const struct {
        float gpuMs;
        int seconds;
        float scale;
    } loads[] = {{35, 2, 1},     {30, 1, 1},     {35, 2, 1},     {35, 1, 0.95f}, {35, 5, 0.95f},
                 {20, 4, 0.95f}, {30, 1, 0.95f}, {20, 4, 0.95f}, {20, 1, 1}};
    RenderScaleControl control;
    float now = 0;
    for (const auto& load : loads) {
        float scale = 0;
        // Steps of 1/32 second are exact in binary, so the time adds up without rounding and the
        // limits are met on the very frame.
        for (int frame = 0; frame < load.seconds * 32; ++frame) {
            scale = control.Adapt(now += 1.0f / 32, load.gpuMs, 30);
        }
        EXPECT_EQ(scale, load.scale) << "at " << now;
    }
}

class CinematicLook : public Testing::PixelTest {
protected:
    CinematicLook() : PixelTest(640, 360) {}
};

TEST_F(CinematicLook, GradesTheMainCameraAndCapsTheZoomInBattle) {
    AddPixelCamera()->orthographicSize = 4.5f;
    const auto backdrop = Node::Create("Backdrop")->Add<SpriteRenderer>();
    backdrop->sprite = Resources::Load<Sprite>("Start/backdrop");
    // The view is 9 units high and, at 16:9, 16 wide; at 16.5 the backdrop reaches past both sides
    // and no empty edge disturbs the comparison.
    backdrop->GetNode()->SetLocalScale(16.5f / backdrop->WorldBounds().Size().x);
    backdrop->GetNode()->SetPosition({320, 180, 0});
    const Bitmap plain = Draw();

    Testing::LaunchWith({"-zarnqj", "1"});
    ZARN_QualityJump::Boot();
    RunFor(4);
    const Bitmap graded = Draw();
    Testing::KeepPicture(graded, "cinematic_look");
    EXPECT_THAT(logs.Errors(), testing::IsEmpty());
    // The corner must lose over 30 percent of its green while the middle keeps over 80 percent of
    // its red, so the look darkens the edges and not the whole picture.
    EXPECT_LT(graded.At(2, 2).g, plain.At(2, 2).g * 0.7);
    EXPECT_GT(graded.At(320, 200).r, plain.At(320, 200).r * 0.8);
    EXPECT_NEAR(FindFirst<ParticleSystem>()->ParticleCount(), 56, 2);

    // There is no cap outside a battle, which is told by an empty value and not by a number.
    EXPECT_EQ(ZARN_QualityJump::BattleZoom(), std::nullopt);
    Stage::SetShowing(Stage::View::Battle, true);
    EXPECT_EQ(ZARN_QualityJump::BattleZoom(), 1.2f);
}

}  // namespace
}  // namespace Orvessa::Keepwright
