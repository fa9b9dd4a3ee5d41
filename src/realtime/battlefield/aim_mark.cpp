/*
 * Draws the mark of an aimed target as a HUD icon and a glowing disc in the scene. `Show` first
 * makes sure that both exist, then switches them on or off together, and places them only when
 * there is an aim. One pulse scales both, so they swell in step.
 */
#include "realtime/battlefield/aim_mark.hpp"

#include "combat/view/widgets.hpp"
#include "engine/scene/time.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "ui/art.hpp"

namespace Orvessa::Keepwright {

// Icon and ring hang under different parents, so each handle is tested by itself and only the one
// that is gone is made again.
void AimMark::KvAimEnsure() {
    if (!kvAimIcon) {
        kvAimIcon = Combat::Img(lab_.scene.hud, "kvAim",
                                {.sprite = ZARN_Art::U("ui2_attack_swords"), .size = Vec2(60)});
        kvAimIcon->keepAspect = true;
        kvAimIcon->GetNode()->SetAsFirstSibling();  // behind the controls
    }
    if (!kvAimRing) {  // it goes with the scene
        kvAimRing = MpKit::GlowDisc(
            lab_.scene.root, {.name = "kvAimRing", .color = Color(1.0f, 60 / 255.0f, 45 / 255.0f)});
    }
}

void AimMark::Show(const std::optional<Aim>& aim) {
    constexpr float kRingHeight = 0.3f;  // metres
    KvAimEnsure();
    kvAimIcon->GetNode()->SetActive(aim.has_value());
    kvAimRing->SetActive(aim.has_value());
    if (!aim) {
        return;
    }
    // Swings between 0.88 and 1.12 about every 0.63 seconds. A radius of 1.7 gives a width of 3.4
    // metres, drawn from about 2.99 to 3.81.
    const float pulse = 1.0f + 0.12f * std::sin(10.0f * Time::Unscaled());
    const float width = 2.0f * aim->radius * pulse;
    const Vec3 over = lab_.scene.ScreenOf(aim->at, aim->iconHeight);
    kvAimIcon->GetRect()->SetAnchoredPosition(
        lab_.scene.OnHud(aim->icon ? Vec3(*aim->icon, 0.0f) : over));
    kvAimIcon->GetNode()->SetLocalScale(pulse);
    kvAimRing->SetLocalPosition(lab_.scene.G(aim->at + kUp * kRingHeight));
    kvAimRing->SetLocalScale({width, width, 1.0f});
}

}  // namespace Orvessa::Keepwright
