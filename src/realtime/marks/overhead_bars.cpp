/*
 * Shows health bars from a pool that only grows. Each request that can be seen takes the next
 * widget and sets its size, place, fill and edge anew, so nothing is left of its last use. Draw
 * then switches off the widgets that were not taken and sets the count back to zero.
 */
#include "realtime/marks/overhead_bars.hpp"

#include "realtime/mp_lab.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

/// By rank.
constexpr Vec2 kSizes[] = {{72, 9}, {96, 11}, {140, 14}};

constexpr Color kGoldEdge{1.0f, 0.82f, 0.3f, 0.95f};
constexpr Color kPlainEdge{0, 0, 0, 0.55f};
constexpr Color kAlly{0.35f, 0.9f, 0.4f};
constexpr Color kFoe{0.95f, 0.25f, 0.2f};
constexpr Color kWeakFoe{1.0f, 0.55f, 0.15f};
constexpr float kWeak = 0.3f;

// An ally is green at any health. A foe at 0.3 is still red, and at 0.29 orange.
Color FillOf(const MpOverheadBars::Bar& bar) {
    if (bar.ally) {
        return kAlly;
    }
    return bar.health < kWeak ? kWeakFoe : kFoe;
}

}  // namespace

void MpOverheadBars::OBarAt(const Bar& bar) {
    const Vec3 screen = lab.scene.ScreenOf(bar.at, bar.up);
    if (screen.z < 0.0f || !AreOn()) {
        return;
    }
    const Widget& widget = NextWidget();
    widget.root->GetNode()->SetActive(true);
    // The rank is the index, so the sizes must stay in the order of Rank, one for each.
    widget.root->SetSize(kSizes[static_cast<int>(bar.rank)]);
    widget.root->SetAnchoredPosition(lab.scene.OnHud(screen));
    widget.fill->color = FillOf(bar);
    widget.fill->fillAmount = bar.health;
    widget.edge->color = bar.rank == Rank::Boss ? kGoldEdge : kPlainEdge;
}

// The reference holds only until the next push_back, which may move the widgets.
MpOverheadBars::Widget& MpOverheadBars::NextWidget() {
    if (used_ == Count(obars_)) {
        const auto root = AddRect(lab.scene.hud, "~OBar", Placement::At(Anchor::kCenter, {}, {}));
        root->GetNode()->SetAsFirstSibling();
        Widget widget{.root = root, .edge = Kit::Panel(root, "E", "", Placement::Inset(-2, -2))};
        Kit::Panel(root, "B", "", {}, {0, 0, 0, 0.7f});
        widget.fill = Kit::Panel(root, "F", "", Placement::Inset(1, 1));
        widget.fill->SetFill({});
        obars_.push_back(widget);
    }
    return obars_[used_++];
}

void MpOverheadBars::Draw(float /*dt*/) {
    for (int i = used_; i < Count(obars_); ++i) {
        obars_[i].root->GetNode()->SetActive(false);
    }
    used_ = 0;
}

}  // namespace Orvessa::Keepwright
