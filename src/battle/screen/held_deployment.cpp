/*
 * Follows one press from frame to frame and decides whether it puts troops down. A press starts as
 * `Waiting` if a card is chosen and the gesture counts as a pan, otherwise as `Other`; it turns to
 * `Deploying` when the first repeat is due. Letting go brings back `None`, without which no new
 * press would begin.
 */
#include "battle/screen/held_deployment.hpp"

#include "base/camera/camera_controller.hpp"
#include "base/hooks.hpp"
#include "engine/scene/time.hpp"
#include "stage/raid.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

static_assert(HeldRepeat::kHoldSeconds > InputActionSet::kTapSeconds, "or it would tap, too");

void HeldDeployment::Update(bool chosen, bool repeats) {
    CameraController& camera = *CameraController::instanse;
    const Controls::MainActions actions = camera.inputs.Main();
    const Vec2 pointer = actions.PointerPosition().value;
    const bool pans = camera.gestures.IsPanning();
    const bool strays = Distance(pointer, start_.position) > InputActionSet::kTapPixels;
    const Vec2 meant = strays ? pointer : camera.MeantAt(pointer);
    if (!actions.Move().held) {
        const bool isMeant = press_ == Press::Waiting && !actions.Move().isAbandoned;
        if (isMeant && !strays && !start_.EndsAsTap(pointer)) {
            camera.ScreenClickedAt(meant);  // too long for a tap, too short to repeat
        }
        press_ = Press::None;
    } else if (press_ == Press::None) {
        press_ = chosen && pans ? Press::Waiting : Press::Other;
        Stage::raid.pressDeploys = false;
        start_ = {.position = pointer};
        repeat_.Begin(Time::Unscaled());
    } else if (press_ == Press::Waiting && (!pans || strays)) {
        // `Other` lasts until the press ends, so a press that became a pan deploys nothing. A
        // press that is already `Deploying` may stray, which is how it draws a line.
        press_ = Press::Other;
    } else if (press_ != Press::Other && repeats && repeat_.IsDue(Time::Unscaled())) {
        press_ = Press::Deploying;
        Stage::raid.pressDeploys = true;
        camera.gestures.Stop();
        if (!BaseHooks::hudClaimsWorldTap(meant)) {
            camera.ScreenClickedAt(meant);
        } else if (!BaseHooks::hudBlocksCamera(meant)) {
            // A tap there would be an order for the hero.
            Refuse("Quá gần địch. Hãy thả quân xa hơn một chút.");
        }
    }
}

void HeldDeployment::Refuse(std::string_view why) {
    // A new press clears `pressDeploys`, so its first refusal is shown even if the same message is
    // still up.
    if (!Stage::raid.pressDeploys || !ToastLine::instance->IsShowing(why)) {
        Toast(why);
    }
}

}  // namespace Orvessa::Keepwright
