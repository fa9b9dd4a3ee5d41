#include "autopilot/scenarios/combat/arrow_stills.hpp"

#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/hud.hpp"
#include "base/camera/camera_controller.hpp"
#include "effects/shots/arrow_3d.hpp"
#include "effects/shots/arrow_flight.hpp"
#include "engine/render/frame_series.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Takes two pictures of one moment around an arrow: in "arrow_there" with its shaft, and in
/// "arrow_gone" without it. They are alike when nobody can see it.
class ArrowProof {
public:
    explicit ArrowProof(Autopilot& run);

    /// Of an arrow that flies well inside the screen. Does nothing without one. Game time stands
    /// still meanwhile, and then goes on at that pace.
    Steps Take(float pace);
    /// How many it has taken.
    int Count() const { return there_.Count(); }

private:
    Autopilot& run_;
    FrameSeries there_;
    FrameSeries gone_;
};

using Arrow = Handle<ArrowFlight>;

Vec2 PlaceOnScreen(const Arrow& arrow) {
    return ZARN_World3D::Cam3()->WorldToViewport(arrow->GetNode()->Position());
}

bool IsInView(const Arrow& arrow) {
    constexpr float kFromMiddle = 0.35f;
    const Vec2 offset = glm::abs(PlaceOnScreen(arrow) - 0.5f);
    return arrow->InFlight() && std::max(offset.x, offset.y) < kFromMiddle;
}

/// The last frame around a point of the screen.
Bitmap PictureAround(Vec2 place) {
    constexpr float kShare = 0.2f;
    const Bitmap screen = Graphics::CaptureScreen();
    const Vec2 size(screen.Width(), screen.Height());
    const Vec2 corner = (place - kShare / 2) * size;
    return screen.Cropped({.x = static_cast<int>(corner.x),
                           .y = static_cast<int>(corner.y),
                           .width = static_cast<int>(kShare * size.x),
                           .height = static_cast<int>(kShare * size.y)});
}

void ShowShaft(const Arrow& arrow, bool shows) {
    if (arrow) {
        for (const Handle<MeshRenderer>& part : arrow->GetNode()->GetAllInTree<MeshRenderer>()) {
            part->forcedOff = !shows;
        }
    }
}

ArrowProof::ArrowProof(Autopilot& run)
    : run_(run), there_(run.PathFor("arrow_there")), gone_(run.PathFor("arrow_gone")) {}

Steps ArrowProof::Take(float pace) {
    const std::vector<Arrow> arrows = ZARN_Arrow3D::Live();
    const auto seen = std::ranges::find_if(arrows, IsInView);
    if (seen == arrows.end()) {
        co_return;
    }
    const Arrow arrow = *seen;
    const HiddenHud uncovered;
    Time::SetScale(0);
    co_await NextFrame();
    co_await EndOfFrame();
    const Vec2 place = PlaceOnScreen(arrow);
    const Bitmap with = PictureAround(place);
    ShowShaft(arrow, false);
    co_await NextFrame();
    co_await EndOfFrame();
    const Bitmap without = PictureAround(place);
    ShowShaft(arrow, true);
    Time::SetScale(pace);

    // The camera's own motions go on, and would make any two pictures differ.
    if (PlaceOnScreen(arrow) == place) {
        run_.Capture(there_, [&] { return with; });
        run_.Capture(gone_, [&] { return without; });
    }
}

/// The time scale during a burst.
constexpr NumberOption BurstPace{"-zarnarrowslow", 1};
constexpr NumberOption Zoom{"-zarnarrowzoom", 1.6f};

constexpr int kBursts = 4;
constexpr int kPictures = 10;  ///< in each

bool AnyInFlight() {
    return std::ranges::any_of(ZARN_Arrow3D::Live(),
                               [](const auto& arrow) { return arrow->InFlight(); });
}

/// Gives whether the condition came about by that moment of `Time::Unscaled`.
StepsOf<bool> AwaitUntil(float end, std::function<bool()> condition) {
    bool holds = false;
    co_await Until([&] {
        holds = condition();
        return holds || Time::Unscaled() >= end;
    });
    co_return holds;
}

void LookAtNewestArrow(Autopilot& run) {
    const auto arrows = ZARN_Arrow3D::Live();
    if (!arrows.empty()) {
        run.camFollow = false;
        const Vec3 place = ZARN_World3D::To2D(arrows.back()->GetNode()->Position());
        PointCamera(place, Zoom());
    }
}

Steps TakeBurst(Autopilot& run, int burst, ArrowProof& proof) {
    constexpr float kPatience = 3;
    for (int picture = 0; picture < kPictures; ++picture) {
        const bool inFlight = co_await AwaitUntil(Time::Unscaled() + kPatience, AnyInFlight);
        co_await EndOfFrame();
        run.Capture(run.PathFor(
            fmt::format("arrow_{}_{:02}{}.png", burst, picture, inFlight ? "" : "_none")));
        if (proof.Count() <= burst) {
            co_await proof.Take(BurstPace());
        }
        co_await Autopilot::Settle(0.13f);
    }
}

}  // namespace

Steps ArrowCaps(Autopilot& run) {
    constexpr float kPatience = 40;
    const bool anyShot = co_await AwaitUntil(Time::Unscaled() + kPatience,
                                             [] { return !ZARN_Arrow3D::Live().empty(); });
    run.L("ARROW3D bat dau chup: {}", ZARN_Arrow3D::Line());
    if (!anyShot) {
        run.L("ARROW3D: KHONG CO MUI TEN 3D NAO (skipped {})", ZARN_Arrow3D::Skipped);
        co_return;
    }
    ArrowProof proof(run);
    for (int burst = 0; burst < kBursts; ++burst) {
        LookAtNewestArrow(run);
        co_await Autopilot::Settle(0.5f);
        Time::SetScale(BurstPace());
        co_await TakeBurst(run, burst, proof);
        Time::SetScale(1);
        co_await Autopilot::Settle(1.2f);
    }
    run.L("ARROW3D chup {} anh | {}", kBursts * kPictures, ZARN_Arrow3D::Line());
}

}  // namespace Orvessa::Keepwright
