/*
 * Keeps one glowing disc at the mouse's goal: it is made when there is first a goal, then only
 * shown, hidden and moved.
 */
#include "realtime/marks/goal_ring.hpp"

#include "engine/scene/time.hpp"
#include "realtime/control/mouse.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene_kit.hpp"

namespace Orvessa::Keepwright {

void MpGoalRing::Draw(float /*dt*/) {
    constexpr float kHeight = 0.08f;
    const MpMouse& mouse = *lab.Find<MpMouse>();
    if (!mvRing && mouse.mvHas) {
        mvRing = MpKit::GlowDisc(lab.scene.root, {.name = "mouseGoal", .color = {0.35f, 1, 0.45f}});
    }
    if (!mvRing) {
        return;
    }
    // The width swings between 0.7 and 1.0, in unscaled time, so a changed time scale does not
    // alter the pulse.
    const float width = 0.85f + 0.15f * std::sin(8 * Time::Unscaled());
    mvRing->SetActive(mouse.mvHas);
    mvRing->SetLocalPosition(lab.scene.G({mouse.mvGoal.x, kHeight, mouse.mvGoal.z}));
    mvRing->SetLocalScale({width, width, 1.0f});
}

}  // namespace Orvessa::Keepwright
