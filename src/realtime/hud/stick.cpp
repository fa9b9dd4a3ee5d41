/*
 * Draws the stick's base and knob, then moves the knob after joy. Build has to come before
 * Refresh, which reads the knob's handle.
 */
#include "realtime/hud/stick.hpp"

#include "combat/view/round_sprites.hpp"
#include "combat/view/widgets.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

using namespace Combat;

void MpStick::Build(Handle<Node> safe) {
    constexpr float kBase = 280;
    constexpr float kKnob = 116;
    joyBase = AddRect(safe, "joy", Placement::At(Anchor::kBottomLeft, {260, 250}, Vec2(kBase)));
    Img(joyBase, "bg",
        {.sprite = Disc(), .size = Vec2(kBase), .color = {0.05f, 0.04f, 0.04f, 0.45f}});
    Img(joyBase, "ring",
        {.sprite = Ring(), .size = Vec2(kBase), .color = Kit::GOLD.WithAlpha(0.55f)});
    // Anchored at the base's centre, so an offset of zero is its rest.
    joyKnob = AddRect(joyBase, "knob", Placement::At(Anchor::kCenter, {}, Vec2(kKnob)));
    Img(joyKnob, "k",
        {.sprite = Disc(), .size = Vec2(kKnob), .color = {0.95f, 0.88f, 0.72f, 0.75f}});
    Img(joyKnob, "kr", {.sprite = Ring(), .size = Vec2(kKnob), .color = Kit::GOLD});
    Tx(joyBase, "lbl",
       {.text = "DI CHUYỂN",
        .at = {0, -160},
        .box = {kBase, 30},
        .size = 18,
        .color = {1, 0.93f, 0.8f, 0.8f}});
}

void MpStick::Refresh(Vec2 joy) {
    constexpr float kReach = 95;
    constexpr float kEase = 0.5f;  // of the way, each frame
    const Vec2 place = joyKnob->AnchoredPosition();
    // Covers half of what is left per call: let go at 95, the knob stands at 47.5, then at 23.75.
    // At full reach its centre is still within the base's radius of 140.
    joyKnob->SetAnchoredPosition(place + (joy * kReach - place) * kEase);
}

}  // namespace Orvessa::Keepwright
