/*
 * Builds the round buttons of the HUD, and a dark disc that AddSweep lays on a button's node and
 * that empties radially.
 */
#include "realtime/hud/round_button.hpp"

#include "combat/view/widgets.hpp"

namespace Orvessa::Keepwright {

using namespace Combat;

Handle<LayoutRect> AddRoundButton(Handle<Node> safe, const MpRoundLook& look) {
    const Vec2 size(look.size);
    const auto button =
        AddRect(safe, look.name, Placement::At(Anchor::kBottomRight, look.place, size));
    Img(button, "bg", {.sprite = Disc(), .size = size, .color = look.disc});
    // The name matters: MpHud::HasButtonAt knows a button by its child "ring".
    Img(button, "ring", {.sprite = Ring(), .size = size, .color = look.ring});
    return button;
}

Handle<Image> AddSweep(Handle<Node> button, float size) {
    constexpr Color kShade{0, 0, 0, 0.62f};
    const auto sweep = Img(button, "cd", {.sprite = Disc(), .size = Vec2(size), .color = kShade});
    sweep->SetFill({.method = FillMethod::Radial, .origin = FillOrigin::Top, .clockwise = false});
    // Starts with no shade; 0.25 would cover a quarter of the disc.
    sweep->fillAmount = 0.0f;
    return sweep;
}

}  // namespace Orvessa::Keepwright
