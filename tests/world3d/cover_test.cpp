/*
 * Follows the loading cover from opaque, through its fade, to gone, including the limit after
 * which it gives up. The first tests drive a cover object by hand, frame by frame. The two world
 * tests launch the game instead and read the cover's state from the log, where a BAT line for
 * raising is matched by a TAT line for lowering.
 */
#include "engine/render/camera.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/canvas.hpp"
#include "session/account/login.hpp"
#include "stage/page.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/engine/pixel_test.hpp"
#include "tests/support/world3d/world_test.hpp"
#include "ui/dialogs/conn_dialog.hpp"
#include "world3d/scene/loading_cover.hpp"

namespace Orvessa::Keepwright {
namespace {

using Reason = LoadingCover::Reason;
using Testing::WorldTest;

class CoverTest : public Testing::SceneTest {
protected:
    // The request is repeated after every frame, as the cover expects a steady caller. The loop
    // ends on the first frame at or past the limit, so it may overrun by a frame, which is why
    // opacity in mid-fade is compared loosely.
    void Pass(float seconds, std::optional<Reason> wanted, std::optional<Reason> pending = {}) {
        for (const float end = Time::Unscaled() + seconds; Time::Unscaled() < end;) {
            RunFrames();
            cover.Want(wanted);
            cover.Hold(pending);
        }
    }

    LoadingCover cover;
};

TEST_F(CoverTest, FadesOnceNothingIsAwaited) {
    Pass(1, Reason::Battle);
    EXPECT_EQ(cover.Opacity(), 1);
    // Half the opacity is gone after 0.175 s, so the full fade takes about 0.35 s, and the further
    // 0.2 s below is enough to end it.
    Pass(0.175f, {});
    EXPECT_NEAR(cover.Opacity(), 0.5f, 0.06f);
    EXPECT_EQ(cover.Caption(), "Đang vào trận");
    Pass(0.2f, {});
    EXPECT_EQ(cover.Opacity(), 0);
}

TEST_F(CoverTest, TheMainCameraDrawsNothingUnderItAndKeepsItsLayers) {
    const Handle<Camera> camera = Node::Create("Main Camera")->Add<Camera>();
    camera->isMain = true;
    camera->layers = LayerBit(3);
    LayerMask drawn = 0;
    // The mask is read in the middle of the draw, because the camera has its own layers back once
    // DrawCamera returns.
    Camera::preCull.Connect(camera.Get(), [&](Camera& drawing) { drawn = drawing.layers; });
    for (const bool covered : {true, false}) {
        Pass(0.1f, covered ? std::optional(Reason::Home) : std::nullopt);
        Graphics::DrawCamera(*camera);
        EXPECT_EQ(drawn, covered ? 0 : LayerBit(3));
        EXPECT_EQ(camera->layers, LayerBit(3));
    }
}

TEST_F(CoverTest, ANoticeBehindItWaitsToBeSeenBeforeItTakesPresses) {
    const Handle<Node> notice = Node::Create("Notice");
    notice->Add<Stage::Page>([] {}, Stage::Panel::Notice);
    const auto takesPressesAfter = [&](float seconds, std::optional<Reason> wanted) {
        for (const float end = Time::Unscaled() + seconds; Time::Unscaled() < end;) {
            RunFrames();
            cover.Want(wanted);
            cover.Draw();
        }
        return notice->Get<Canvas>()->catchesPointer;
    };
    EXPECT_FALSE(takesPressesAfter(1, Reason::Home));
    // The fade uses about 0.35 s, so the notice has been in plain view for about 0.35 s, which is
    // too short. The next 0.2 s bring it to about 0.55 s, which is enough.
    EXPECT_FALSE(takesPressesAfter(0.7f, {})) << "of which the picture has faded for half";
    EXPECT_TRUE(takesPressesAfter(0.2f, {}));
}

TEST_F(CoverTest, GivesUpAfterTwentySeconds) {
    const Testing::LogCapture log;
    Pass(19.5f, Reason::Home, Reason::Home);
    EXPECT_EQ(cover.Opacity(), 1);
    // The total is now 20.5 s: past the limit by more than the length of a fade, though both
    // reasons are still being given.
    Pass(1, Reason::Home, Reason::Home);
    EXPECT_EQ(cover.Opacity(), 0);
    EXPECT_EQ(log.Count("Đang vào thành TAT sau 20.0 s"), 1);
}

TEST_F(WorldTest, TheCoverGivesWayToAFailedConnection) {
    const Testing::LogCapture log;
    Launch(/*port=*/1);
    PlayUntil(ZARN_ConnDialog::IsOpen);
    RunFor(1);
    const int raised = log.Count("Đang tải BAT");
    // Equal counts mean that the cover is down, however often it was raised before.
    EXPECT_EQ(log.Count("Đang tải TAT"), raised);

    ZARN_ConnDialog::Hide();
    Photograph("world_cover");
    EXPECT_EQ(log.Count("Đang tải BAT"), raised + 1);
}

TEST_F(WorldTest, TheCoverGivesWayToTheAccountPanel) {
    const Testing::LogCapture log;
    // The server has to exist before Launch, which needs its port.
    server.emplace();
    Launch(server->Port(), {"-zarnlang", "en"});
    PlayUntil(ZARN_Login::IsOpen);
    RunFor(1);
    EXPECT_EQ(log.Count("Đang tải TAT"), log.Count("Đang tải BAT"));
}

}  // namespace
}  // namespace Orvessa::Keepwright
