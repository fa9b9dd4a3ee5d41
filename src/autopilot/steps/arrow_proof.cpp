/*
 * Photographs the same piece of screen twice, with and without an arrow's meshes, while game time
 * stands still. Any difference between the two pictures is then the arrow itself. Take finds an
 * arrow near the middle, freezes time, hides and restores the meshes, and keeps the pair only if
 * the arrow's place on the screen has not moved.
 */
#include "autopilot/steps/arrow_proof.hpp"

#include "autopilot/steps/hidden_hud.hpp"
#include "effects/shots/arrow_3d.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/time.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using Arrow = Handle<ArrowFlight>;

Vec2 PlaceOnScreen(const Arrow& arrow) {
    return ZARN_World3D::Cam3()->WorldToViewport(arrow->GetNode()->Position());
}

bool IsInView(const Arrow& arrow) {
    constexpr float kFromMiddle = 0.35f;
    // Viewport places run from 0 to 1, so an arrow at 0.8 is 0.3 from the middle and counts, while
    // one at 0.9 doesn't.
    const Vec2 offset = glm::abs(PlaceOnScreen(arrow) - 0.5f);
    return arrow->InFlight() && std::max(offset.x, offset.y) < kFromMiddle;
}

/// The last frame around a point of the screen.
Bitmap PictureAround(Vec2 place) {
    constexpr float kShare = 0.2f;
    const Bitmap screen = Graphics::CaptureScreen();
    const Vec2 size(screen.Width(), screen.Height());
    // The place is the middle of the cut. On a screen 1000 wide, 0.5 gives a corner at 400 and a
    // width of 200. IsInView keeps the place between 0.15 and 0.85, so the cut stays inside the
    // screen.
    const Vec2 corner = (place - kShare / 2) * size;
    return screen.Cropped({.x = static_cast<int>(corner.x),
                           .y = static_cast<int>(corner.y),
                           .width = static_cast<int>(kShare * size.x),
                           .height = static_cast<int>(kShare * size.y)});
}

void ShowShaft(const Arrow& arrow, bool shows) {
    // Frames pass between the calls, so the arrow may be gone by now.
    if (arrow) {
        for (const Handle<MeshRenderer>& part : arrow->GetNode()->GetAllInTree<MeshRenderer>()) {
            part->forcedOff = !shows;
        }
    }
}

}  // namespace

ArrowProof::ArrowProof(Autopilot& run)
    : run_(run), there_(run.PathFor("arrow_there")), gone_(run.PathFor("arrow_gone")) {}

Steps ArrowProof::Take(float pace) {
    const std::vector<Arrow> arrows = ZARN_Arrow3D::Live();
    const auto seen = std::ranges::find_if(arrows, IsInView);
    if (seen == arrows.end()) {
        co_return;
    }
    const Arrow arrow = *seen;
    // Has to live until both pictures are taken, or the HUD could cover the arrow in one of them.
    const HiddenHud uncovered;
    Time::SetScale(0);
    co_await NextFrame();
    co_await EndOfFrame();
    const Vec2 place = PlaceOnScreen(arrow);
    const Bitmap with = PictureAround(place);
    ShowShaft(arrow, false);
    // A whole frame has to be drawn with the meshes off before the screen is read again.
    co_await NextFrame();
    co_await EndOfFrame();
    const Bitmap without = PictureAround(place);
    ShowShaft(arrow, true);
    Time::SetScale(pace);

    // The camera's own motions go on, and would make any two pictures differ.
    if (PlaceOnScreen(arrow) == place) {
        // Both are saved under one condition, which keeps the two series in step; Count reads only
        // the first.
        run_.Capture(there_, [&] { return with; });
        run_.Capture(gone_, [&] { return without; });
    }
}

}  // namespace Orvessa::Keepwright
