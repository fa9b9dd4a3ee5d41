// Hit-stops, camera motions, reactions and delayed actions.
#include <gmock/gmock.h>

#include "effects/weight/camera_motion.hpp"
#include "effects/weight/hit_stop.hpp"
#include "effects/weight/reactions.hpp"
#include "engine/scene/time.hpp"
#include "stage/runner.hpp"
#include "stage/view_push.hpp"
#include "tests/support/effects/drawn_view.hpp"
#include "tests/support/engine/pixel_test.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using namespace ZARN_TLSkillFx;

class Weight : public PixelTest {
protected:
    Weight() {
        LaunchWith({"-zarncine", "1"});
        camera->orthographicSize = 10;
        RunFor(5);
    }

    /// Runs a frame; gives x, y and size of the camera as it drew, and expects it back at rest.
    Vec3 DrawnView() {
        // The lambda writes to a local variable, so the connection must not outlast this call. An
        // unmoved camera gives {0, 0, 10}.
        Subscriber spy;
        Vec3 view{0};
        Camera::preCull.Connect(&spy, [&](Camera&) {
            view = Vec3(Vec2(camera->GetNode()->Position() - rest), camera->orthographicSize);
        });
        RunFrames();
        EXPECT_NEAR(camera->orthographicSize, 10, 1e-4f);
        EXPECT_LT(Distance(camera->GetNode()->Position(), rest), 1e-4f);
        return view;
    }

    const Handle<Camera> camera = AddPixelCamera();
    const Vec3 rest = camera->GetNode()->Position();
};

TEST_F(Weight, AHitStopFreezesEasesBackAndRestsBeforeTheNext) {
    ZARN_HitStop::Do(0.5f);
    ZARN_HitStop::Slow(0.5f, 0.5f);
    // The readings fall at 0.1, 0.14, 0.34 and 0.44 s. Though 0.5 s was asked for, the freeze at
    // 0.06 is over by 0.14 s and full speed is back by 0.44 s; the Slow called during the stop
    // never shows.
    for (const auto& [seconds, scale] :
         {std::pair(0.1f, 0.06f), {0.04f, 0.45f}, {0.2f, 0.45f}, {0.1f, 1}}) {
        RunFor(seconds);
        EXPECT_EQ(Time::Scale(), scale);
    }
    // Right after a stop the next one is refused. Once 0.2 s have passed a slow-down is taken, and
    // a stop may then override it.
    ZARN_HitStop::Do(0.1f);
    EXPECT_EQ(Time::Scale(), 1);
    RunFor(0.2f);
    ZARN_HitStop::Slow(0.5f, 0.4f);
    ZARN_HitStop::Do(0.1f);
    EXPECT_EQ(Time::Scale(), 0.06f);
}

TEST_F(Weight, AClockThatOthersSlowedOrPausedIsLeftAlone) {
    Time::SetScale(0.5f);
    ZARN_HitStop::Do(0.1f);
    EXPECT_EQ(Time::Scale(), 0.5f);

    Time::SetScale(1);
    ZARN_HitStop::Slow(0.5f, 0.4f);
    // The clock is paused from outside during the slow-down, whose end must not set the scale back
    // to 1.
    Time::SetScale(0);
    ZARN_HitStop::Do(0.1f);
    RunFor(1);
    EXPECT_EQ(Time::Scale(), 0);
}

TEST_F(Weight, APunchLeansOnTheHeroPushesToTheHitAndLetsGo) {
    const PunchIn punch{.focus = rest + kRight * 8.0f, .zoom = 0.9f, .hold = 0.4f, .hero = rest};
    ZARN_CinePunch::Punch(punch);
    EXPECT_EQ(Time::Scale(), 0.4f);
    RunFor(0.28f);
    EXPECT_LT(Distance(DrawnView(), {0.7f, 0, 6.85f}), 0.01f);
    RunFor(0.7f);
    // The push ends at 2.8, which is 0.35 of the 8 units to the focus, and at size 5.5, which is
    // 0.55 of the resting 10.
    EXPECT_LT(Distance(DrawnView(), {2.8f, 0, 5.5f}), 0.01f);
    RunFor(0.6f);
    // A second punch this soon has to leave the next frame at rest.
    ZARN_CinePunch::Punch(punch);
    EXPECT_LT(Distance(DrawnView(), {0, 0, 10}), 0.001f);
}

TEST_F(Weight, DuringAPunchItIsKnownWhereThePlayerSeesThings) {
    const Vec3 place = rest + Vec3(3, -2, 5);
    const Vec2 atRest(camera->WorldToScreen(place));
    ZARN_CinePunch::Punch({.focus = rest + kRight * 8.0f, .zoom = 0.3f});
    // Each turn checks before it runs on, so the checks fall near 0, 0.1 and 0.5 s after the
    // punch.
    for (const float seconds : {0.1f, 0.4f, 2.0f}) {
        const Vec2 seen = DrawnAt(place);
        EXPECT_LT(Distance(Stage::viewPush.AtRest(seen), atRest), 0.01f) << seconds;
        EXPECT_LT(Distance(Stage::viewPush.AsSeen(atRest), seen), 0.01f) << seconds;
        RunFor(seconds);
    }
    EXPECT_LT(Distance(DrawnAt(place), atRest), 0.01f);

    RunFor(4);
    ZARN_CinePunch::Punch({.zoom = 0.3f});
    RunFor(0.4f);
    EXPECT_LT(Stage::viewPush.size, 0.9f);
    camera->GetNode()->Destroy();
    RunFrames();
    EXPECT_EQ(Stage::viewPush.size, 1) << "nothing pushes the next scene's camera";
}

TEST_F(Weight, APushWidensTheViewAndIsUndoneTogetherWithAKick) {
    CamPush::Set(-0.07f, 0.5f);
    RunFor(2);
    // A negative push widens the view: 10 * (1 + 0.07) = 10.7.
    EXPECT_NEAR(DrawnView().z, 10.7f, 1e-3f);

    CamPush::Shift({1, 0}, 0.05f);
    CamImpulse::Kick({.pixels = 5.5f, .seconds = 0.26f, .zoom = 0.018f});
    CamImpulse::Kick({.direction = kUp, .pixels = 3, .seconds = 0.26f});
    const Vec3 kicked = DrawnView();
    // The upward kick moves the camera down, and the other kick's zoom takes a little off the
    // 10.7. After 0.3 s both kicks of 0.26 s are over, and the push and the shift remain.
    EXPECT_LT(kicked.y, -1);
    EXPECT_LT(kicked.z, 10.69f);
    RunFor(0.3f);
    EXPECT_LT(Distance(DrawnView(), {1, 0, 10.7f}), 1e-3f);
}

TEST_F(Weight, AStruckNodeAlwaysComesBackToItsRest) {
    const Handle<Node> node = Node::Create("tower");
    node->SetPosition(kUp);
    const Handle<Knocker> knocker = node->Add<Knocker>();
    // The vector's length of 3 does not count, just its direction: the node moves 0.5 sideways and
    // dips by 0.1.
    knocker->Go({3, 0, 0}, 0.5f, 1);
    RunFor(0.18f);
    EXPECT_LT(Distance(node->Position(), {0.5f, 0.9f, 0}), 1e-3f);
    // This knock meets a node that is already displaced, which must still return to kUp and not to
    // where it was struck.
    knocker->Go(kRight, 0.5f, 0.2f);
    RunFor(0.3f);
    EXPECT_EQ(node->Position(), kUp);

    node->Add<Shaker>()->Kick(0.2f, 1);
    RunFrames();
    EXPECT_NE(node->Position(), kUp);
    node->SetActive(false);
    EXPECT_EQ(node->Position(), kUp);
}

TEST_F(Weight, DelayedActionsRunNewestFirstAndMayThrowAddOrClear) {
    std::string ran;
    Runner::After(0, [&] { ran += 'a'; });
    Runner::After(0, [] { throw std::runtime_error("broken"); });
    // Newest first gives b, then the throwing action, then a. What an action adds waits for a
    // later frame, so c does not run yet.
    Runner::After(0, [&] {
        ran += 'b';
        Runner::After(0, [&] { ran += 'c'; });
    });
    RunFrames();
    EXPECT_EQ(ran, "ba");
    EXPECT_TRUE(logs.Has("[TLSKILL] broken"));

    Runner::After(0, [&] { ran += 'x'; });
    // As the newest, this runs first and clears both x and the waiting c; d is added after the
    // Clear and runs a frame later.
    Runner::After(0, [&] {
        Runner::Clear();
        Runner::After(0, [&] { ran += 'd'; });
    });
    RunFrames();
    EXPECT_EQ(ran, "ba");
    RunFrames();
    EXPECT_EQ(ran, "bad");
}

}  // namespace
}  // namespace Orvessa::Testing
