/*
 * Shows the upgrade summary in a box fitted between two given rectangles. FitRefs stores them,
 * Preview creates the box once, sets the text and fits the width, and LateUpdate measures the text
 * and sets the height. The label and the rectangles are static and so shared by all callers, while
 * `last` belongs to the component on the box and tells whether the height still matches.
 */
#include "base/upgrade/upgrade_preview.hpp"

#include "core/log.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/ui/canvas.hpp"
#include "launch/device.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Vec2 kFirstPosition{-10, -300};
constexpr Vec2 kFirstSize{440, 150};
constexpr float kLeastHeight = 70;
constexpr float kMostHeight = 300;

Handle<Label> AddBox(Handle<Node> root) {
    constexpr Color kBackground{0.08f, 0.06f, 0.05f, 0.92f};
    constexpr Color kInk{0.96f, 0.92f, 0.84f, 1.0f};
    const Handle<Node> box = Kit::Panel(
        root, "~ZARN_UpgradePreview", "",
        Placement::At(Anchor::kTop, kFirstPosition, kFirstSize, Anchor::kTop), kBackground);
    ZARN_NoTheme::Mark(box);
    // The component sits on the box itself, which is how Preview finds it again through the
    // label's parent.
    box->Add<UpgradePreview>();
    const Handle<Label> label =
        Kit::Text(box, "Text", "", 25, kInk, TextAlign::TopLeft, Placement::Inset(20, 10));
    label->SetWrap(true);
    label->SetAutoSize(15, 24);
    return label;
}

}  // namespace

void UpgradePreview::FitRefs(Handle<LayoutRect> left, Handle<LayoutRect> right) {
    fitLeft = left;
    fitRight = right;
}

void UpgradePreview::Preview(Handle<Node> root, const std::string& text) {
    if (!previewText) {
        previewText = AddBox(root);
    }
    previewText->SetText(text);
    const Handle<Node> box = previewText->GetNode()->Parent();
    box->SetActive(true);
    box->Get<UpgradePreview>()->FitPreview();
    if (ZARN_Device::TestMode()) {
        Log::Info("[ZARN_UPGRADE_PREVIEW] {}", Strings::Replace(text, "\n", " | "));
    }
}

void UpgradePreview::FitPreview() {
    LayoutRect& box = *GetNode()->Get<LayoutRect>();
    // The full height is provisional and lasts until LateUpdate has measured the text.
    box.SetSize({FitWidth(box), kMostHeight});
    last.reset();
}

float UpgradePreview::FitWidth(LayoutRect& box) {
    constexpr float kGap = 14;
    constexpr float kLeastRoom = 200;
    constexpr float kLeastWidth = 300;
    constexpr float kMostWidth = 520;
    float x = kFirstPosition.x;
    float width = kFirstSize.x;

    const Handle<LayoutRect> area = box.ParentRect();
    if (area && fitLeft && fitLeft->IsActive() && fitRight && fitRight->IsActive()) {
        Canvas::UpdateAll();
        const float left = fitLeft->RectIn(area).Right() + kGap;
        const float right = fitRight->RectIn(area).x - kGap;
        // Room of 200 or less leaves the default place and width. Between 200 and 300 the box
        // takes 300 and overlaps; beyond 520 it stops growing and sits in the middle.
        if (right - left > kLeastRoom) {
            width = Clamp(right - left, kLeastWidth, kMostWidth);
            // A box that is too wide covers the icon rather than the costs.
            x = std::min((left + right) / 2, right - width / 2) - area->LocalRect().Center().x;
        }
    }
    box.SetAnchoredPosition({x, box.AnchoredPosition().y});
    return width;
}

void UpgradePreview::LateUpdate() {
    constexpr float kMargins = 26;
    // False after each FitPreview, which empties `last`, so even an unchanged text is measured
    // again.
    if (previewText->Text() == last) {
        return;
    }
    FitPreview();
    LayoutRect& box = *GetNode()->Get<LayoutRect>();
    box.SetHeight(Clamp(previewText->PreferredSize(previewText->GetRect()->Width()).y + kMargins,
                        kLeastHeight, kMostHeight));
    // Stored after FitPreview has cleared it; otherwise the box would be refitted every frame.
    last = previewText->Text();
    Log::Info("[ZARN_UPG] khung thong tin {}x{} (chu {})", RoundToInt(box.Width()),
              RoundToInt(box.Height()), Unicode::Length(*last));
}

}  // namespace Orvessa::Keepwright
