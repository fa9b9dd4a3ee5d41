/*
 * Adds a row for the stored trees next to a given button and keeps its count current. Ensure can
 * be called repeatedly: it asks for the trees each time but builds the row once, and Refresh then
 * writes into the label that Ensure left behind.
 */
#include "features/shop/decoration_trees.hpp"
#include "features/shop/tree_card.hpp"

namespace Orvessa::Keepwright::ZarnTreeSettingsRow {
namespace {

// Ensure also looks for this name to tell whether the row is there.
constexpr const char* kName = "~ZARN_TreeRow";
constexpr Color kInk{0.27f, 0.17f, 0.08f, 1};
constexpr float kRise = 1.47f;  ///< in heights of the button below

Handle<Label> label;

/// As far above the button as its own anchoring asks for.
void PlaceAbove(LayoutRect& row, const LayoutRect& button) {
    row.Place(button.GetPlacement());
    const Vec2 span = button.AnchorMax() - button.AnchorMin();
    // With anchors apart, the shift is a share of the parent: from 0.40–0.50 the row goes to
    // 0.547–0.647. With anchors together it is in units: a height of 60 gives 88.2.
    if (LengthSquared(span) > 1e-10f) {
        const Vec2 up{0, kRise * span.y};
        row.SetAnchors(button.AnchorMin() + up, button.AnchorMax() + up);
    } else {
        row.SetAnchoredPosition(button.AnchoredPosition() + Vec2(0, kRise * button.Height()));
    }
}

}  // namespace

void Ensure(Handle<LayoutRect> musicButton) {
    if (!musicButton) {
        return;
    }
    ZarnClosedAlpha::AskTrees();
    const Handle<LayoutRect> parent = musicButton->ParentRect();
    if (parent && !parent->GetNode()->Find(kName)) {
        const Handle<LayoutRect> row = AddRect(parent->GetNode(), kName);
        ZARN_NoTheme::Mark(row->GetNode());
        PlaceAbove(*row, *musicButton);
        label = Kit::Text(row->GetNode(), "Label", "Cây cảnh: …", 24, kInk, TextAlign::Left,
                          Fractions({0, 0}, {0.56f, 1}), Kit::kBold);
        label->SetAutoSize(12, 24);
        Kit::Btn(row->GetNode(), "Plant", "TRỒNG", 22, Fractions({0.58f, 0.08f}, {1, 0.92f}),
                 Kit::kPrimary, ZarnTreeUI::StartPlant);
    }
    Refresh();
}

void Refresh() {
    // Without a row there is nothing to write. Trees not yet known count as 0.
    if (label) {
        const auto& state = ZarnClosedAlpha::trees.state;
        label->SetText(fmt::format("Cây cảnh: {}", state ? state->items.size() : 0));
    }
}

}  // namespace Orvessa::Keepwright::ZarnTreeSettingsRow
