/*
 * Shrinks one panel and sets it near the right edge of the safe area until PutBack restores it.
 * The handle in moved_ marks a shift in progress, so a second MoveAside is ignored and cannot
 * overwrite the stored place and scale.
 */
#include "combat/view/panel_shift.hpp"

#include "core/log.hpp"
#include "engine/platform/screen.hpp"
#include "engine/ui/layout_rect.hpp"
#include "ui/layout/safe_area.hpp"

namespace Orvessa::Keepwright::Combat {

void PanelShift::MoveAside(Handle<Node> panel) {
    constexpr float kShrink = 0.8f;
    constexpr float kRightMargin = 16;
    constexpr float kHeightShare = 0.685f;
    if (moved_ || !panel) {
        return;
    }
    moved_ = panel;
    position_ = panel->LocalPosition();
    scale_ = panel->LocalScale();
    panel->SetLocalScale(scale_ * kShrink);

    // Measured after the shrinking, because the centre depends on the reduced width.
    const Rect area = panel->Get<LayoutRect>()->WorldRect();
    const Vec2 centre(ZARN_SafeArea::Rect().Right() - kRightMargin - area.width / 2,
                      kHeightShare * Screen::Size().y);
    panel->SetPosition(panel->Position() + Vec3(centre - area.Center(), 0));
    Log::Info("[ZARN_HUD] doi khung muc pha huy len phai-tren ({}x{})", RoundToInt(area.width),
              RoundToInt(area.height));
}

void PanelShift::PutBack() {
    // Emptied as it is read, so a second call restores nothing.
    if (const Handle<Node> panel = std::exchange(moved_, {})) {
        panel->SetLocalScale(scale_);
        panel->SetLocalPosition(position_);
    }
}

}  // namespace Orvessa::Keepwright::Combat
