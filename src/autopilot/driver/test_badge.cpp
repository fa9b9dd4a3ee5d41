/*
 * Shows a red strip with a yellow label at the bottom of the screen, in test mode and unless a
 * clean picture is asked for. `Init` builds it once on a persistent canvas, and nothing here
 * changes it later.
 */
#include "autopilot/driver/test_badge.hpp"

#include "engine/scene/registry.hpp"
#include "engine/ui/canvas.hpp"
#include "launch/device.hpp"
#include "stage/canvas_order.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

void ZARN_TestBadge::Init() {
    constexpr Color kBackground{0.55f, 0.05f, 0.05f, 0.55f};
    constexpr Color kInk{1.0f, 0.85f, 0.3f, 0.85f};
    if (!ZARN_Device::TestMode() || IsHidden()) {
        return;
    }
    const Handle<Node> badge = CreatePersistent<Canvas>("~ZARN_TestBadge", CanvasOrder::kTestBadge);
    badge->Add<CanvasScaler>(kReferenceSize, /*widthOrHeight=*/1.0f);
    ZARN_NoTheme::Mark(badge);
    Kit::Panel(badge, "Bg", "", Placement::At(Anchor::kBottom, {0, 2}, {860, 34}, Anchor::kBottom),
               kBackground);
    // Label and strip share a centre line: 30 high at 4 lies within 34 high at 2, with 2 to spare
    // above and below.
    Kit::Text(badge, "Label", "TỰ ĐỘNG KIỂM THỬ — không phải game bạn đang chơi", 22, kInk,
              TextAlign::Center, Placement::At(Anchor::kBottom, {0, 4}, {840, 30}, Anchor::kBottom),
              Kit::kBold);
}

}  // namespace Orvessa::Keepwright
