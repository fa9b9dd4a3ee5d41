/*
 * Draws the developers' aids over the battle screen. `Build` comes first, as the finger dots are
 * hung on the `safe_` it stores. The dots are made on demand and reused, while the text and the
 * dark bands are made in `Build` or not at all.
 */
#include "combat/view/touch_overlay.hpp"

#include "combat/touch/touch_options.hpp"
#include "combat/view/round_sprites.hpp"
#include "ui/layout/safe_area.hpp"

namespace Orvessa::Keepwright::Combat {

void TouchOverlay::Build(Handle<Canvas> canvas, Handle<LayoutRect> safe, bool isTouch) {
    constexpr Vec2 kPanel{620, 300};
    constexpr int kSides = 4;
    safe_ = safe;
    // `safe_` is set before this, so fingers can be drawn in either layout. The text label stays
    // unset here, so `ShowText` is for touch alone.
    if (!isTouch) {
        return;
    }
    const auto panel = AddRect(safe, "TouchDbg", Placement::At(Anchor::kTop, {40, -330}, kPanel));
    dbgTx_ = Tx(panel, "T", {.box = kPanel, .color = {0.7f, 1, 0.75f}});
    dbgTx_->SetFormat({.size = 18, .align = TextAlign::TopLeft, .wrap = false});
    // Merely hidden without the option, so `ShowText` still has a label to write to.
    panel->GetNode()->SetActive(TOUCHDBG());

    // Without simulation no band is made, and `PlaceBands` then has nothing to do.
    for (int side = 0; side < kSides && ZARN_SafeArea::Simulated(); ++side) {
        unsafeBands_.push_back(
            Img(canvas, fmt::format("Unsafe{}", side), {.color = {0, 0, 0, 0.82f}})->GetRect());
    }
}

TouchOverlay::Finger TouchOverlay::AddFinger() const {
    const auto dot =
        Img(safe_, fmt::format("Finger{}", fingers_.size()), {.sprite = Disc(), .size = {64, 64}});
    return {.dot = dot,
            .label = Tx(dot, "L", {.at = {0, 50}, .box = {260, 26}, .color = {0.6f, 1, 0.7f}})};
}

void TouchOverlay::DrawFingers(std::span<const FingerMark> marks) {
    // The pool grows to the largest number of marks so far and never shrinks. After three marks, a
    // call with one hides the other two dots.
    while (fingers_.size() < marks.size()) {
        fingers_.push_back(AddFinger());
    }
    for (std::size_t index = 0; index < fingers_.size(); ++index) {
        const auto& [dot, label] = fingers_[index];
        dot->GetNode()->SetActive(index < marks.size());
        if (index < marks.size()) {
            dot->GetNode()->SetPosition(Vec3(marks[index].at, 0));
            dot->color = marks[index].color;
            label->SetText(marks[index].label);
        }
    }
}

void TouchOverlay::PlaceBands(const Rect& safe) {
    // Left, right, top, bottom, in shares of the screen. A safe area from 0.05 to 0.95 across
    // gives bands from 0 to 0.05 and from 0.95 to 1.
    const Rect bands[] = {
        Rect::Between({0, 0}, {safe.x, 1}), Rect::Between({safe.Right(), 0}, {1, 1}),
        Rect::Between({0, safe.Top()}, {1, 1}), Rect::Between({0, 0}, {1, safe.y})};
    for (std::size_t side = 0; side < unsafeBands_.size(); ++side) {
        unsafeBands_[side]->Place({.anchorMin = bands[side].Min(), .anchorMax = bands[side].Max()});
        // A side where the safe area reaches the edge has an empty band.
        unsafeBands_[side]->GetNode()->SetActive(!bands[side].IsEmpty());
    }
}

}  // namespace Orvessa::Keepwright::Combat
