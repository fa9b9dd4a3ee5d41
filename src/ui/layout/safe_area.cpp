/*
 * Fits the layout roots of overlay canvases into the safe area, pass after pass. `FitAll` turns
 * the area into fractions of the screen, `FitUnder` walks down from each canvas to the named
 * roots, and these are either stretched by their anchors or scaled by `FitBlock`. `Adopt` has to
 * see a root before its anchors move, because the `Fit` it leaves there is what later passes go
 * by. The helpers compare before they write, so a settled screen is left alone.
 */
#include "ui/layout/safe_area.hpp"

#include <optional>

#include "core/parse.hpp"
#include "core/strings.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/registry.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/layout_rect.hpp"
#include "stage/canvas_order.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Keeps the hero's row of buttons between the home screen's battle and shop buttons. `block` is
/// the layout root whose children are the row's buttons.
namespace HomeRow {

constexpr float kGap = 12;

// All rectangles here are in the space of the block's parent.

/// A home button while it is shown. `kept` spares the search in later frames.
std::optional<Rect> HomeButton(Handle<Node>& kept, const char* path, const LayoutRect& block) {
    // The handle is kept while the button is hidden; the search is repeated only while the handle
    // is empty.
    if (!kept) {
        kept = Node::FindActive(path);
    }
    if (!kept || !kept->ActiveInHierarchy()) {
        return std::nullopt;
    }
    return kept->Get<LayoutRect>()->RectIn(block.GetNode()->Parent());
}

std::optional<Rect> RowBounds(const LayoutRect& block) {
    std::optional<Rect> bounds;
    for (const Handle<Node>& child : block.GetNode()->Children()) {
        if (const Handle<Button> button = child->Get<Button>(); button && child->ActiveSelf()) {
            const Rect rect = button->GetRect()->RectIn(block.GetNode()->Parent());
            bounds = bounds ? bounds->Union(rect) : rect;
        }
    }
    return bounds;
}

/// The scale at which the row ends just before the shop button; nothing when that is not in its
/// way.
std::optional<float> HudFitScale(const LayoutRect& block) {
    static Handle<Node> shopBtn;
    const auto shop = HomeButton(shopBtn, "Canvas/Main/Elements/Button_Shop", block);
    const auto row = RowBounds(block);
    // The row must share some height with the shop button to be in its way. The width test also
    // keeps the division below away from zero.
    if (!shop || !row || row->width <= 1 || row->Top() < shop->y || shop->Top() < row->y) {
        return std::nullopt;
    }
    const float room = shop->x - kGap - row->x;
    if (room <= 0) {
        return std::nullopt;
    }
    return room * block.GetNode()->LocalScale().x / row->width;
}

/// The offset at which the row starts just after the battle button; never negative.
float HudShift(const LayoutRect& block) {
    static Handle<Node> battleBtn;
    const auto battle = HomeButton(battleBtn, "Canvas/Main/Elements/Button_Battle", block);
    const auto row = RowBounds(block);
    if (!battle || !row) {
        return 0;
    }
    // The present offset is contained in `row->x`, so it is added back and the result holds from
    // pass to pass. With an offset of 50, the battle button ending at 200 and the row starting at
    // 180 it is 50 + 200 + 12 - 180 = 82; the row then starts at 212, and the next pass gives 82
    // again.
    return std::max(0.0f, block.AnchoredPosition().x + battle->Right() + kGap - row->x);
}

}  // namespace HomeRow

constexpr const char* kOverlayName = "~ZARN_SafeSim";
constexpr const char* kHomeRowCanvas = "~ZARN_SliceHome";
constexpr int kDeepestSearch = 1;

/// Marks a root that was adopted, since its anchors no longer show that it filled its parent.
class Fit : public Component {};

/// Black bars over the left, right, top and bottom margins.
class SafeSimBars : public Component {
    void OnCreated() override {
        for (int i = 0; i < Count(bars_); ++i) {
            bars_[i] = Kit::Panel(GetNode(), "Bar" + std::to_string(i), "", {}, kBlack)->GetRect();
        }
        ZARN_NoTheme::Mark(GetNode());
        Screen::resized.Connect(this, &SafeSimBars::LayOut);
        LayOut();
    }

    void LayOut() {
        // A left margin of 96 on a screen 1920 wide gives `low.x` = 0.05, so the first bar spans 0
        // to 0.05 of the width.
        const Vec2 low = ZARN_SafeArea::Rect().Min() / Screen::Size();
        const Vec2 high = ZARN_SafeArea::Rect().Max() / Screen::Size();
        bars_[0]->Place(Fractions({0, 0}, {low.x, 1}));
        bars_[1]->Place(Fractions({high.x, 0}, {1, 1}));
        bars_[2]->Place(Fractions({0, high.y}, {1, 1}));
        bars_[3]->Place(Fractions({0, 0}, {1, low.y}));
    }

    std::array<Handle<LayoutRect>, 4> bars_;
};

bool IsFittable(Handle<Canvas> canvas) {
    const std::string& name = canvas->GetNode()->Name();
    return canvas->IsRoot() && canvas->Space() == CanvasSpace::Overlay && name != kOverlayName &&
           name != "~ZARN_LoginPanel" && name != "~ZARN_ConnDialog";
}

// A root that has neither full anchors nor the mark is refused, and the passes leave it as it is.
bool Adopt(LayoutRect& root) {
    if (root.AnchorMin() == Anchor::kBottomLeft && root.AnchorMax() == Anchor::kTopRight) {
        root.GetNode()->GetOrAdd<Fit>();
    }
    return bool(root.GetNode()->Get<Fit>());
}

void MoveAnchors(LayoutRect& root, Vec2 min, Vec2 max) {
    if (root.AnchorMin() != min || root.AnchorMax() != max) {
        root.SetAnchors(min, max);
        ++ZARN_SafeArea::Fitted;
    }
}

/// Writes only what differs noticeably, so that a steady screen is not laid out again.
void PlaceBlock(LayoutRect& block, Vec2 anchor, Vec2 pivot, float scale) {
    constexpr float kScaleSlack = 0.0007f;
    MoveAnchors(block, anchor, anchor);
    // With both anchors on one point, the size offset is the block's full size.
    if (block.Pivot() != pivot || block.SizeOffset() != kReferenceSize) {
        block.SetPivot(pivot);
        block.SetSizeOffset(kReferenceSize);
    }
    if (std::abs(block.GetNode()->LocalScale().x - scale) > kScaleSlack) {
        block.GetNode()->SetLocalScale({scale, scale, 1});
    }
}

void MoveBlock(LayoutRect& block, Vec2 position) {
    constexpr float kSlack = 0.5f;
    if (glm::distance(block.AnchoredPosition(), position) > kSlack) {
        block.SetAnchoredPosition(position);
    }
}

}  // namespace

Rect ZARN_SafeArea::Rect() {
    if (!Simulated()) {
        return Screen::SafeArea();
    }
    const std::vector<std::string> parts = Strings::Split(SimulatedMargins(), ',');
    std::array<float, 4> insets{};
    // Fewer than four parts leave every inset at 0, and a part that is not a number counts as 0.
    // "100,50,0,30" on a 1920 by 1080 screen gives {100, 30, 1770, 1050}.
    for (std::size_t i = 0; parts.size() >= insets.size() && i < insets.size(); ++i) {
        insets[i] = Parse::Float(parts[i]).value_or(0);
    }
    const auto [left, right, top, bottom] = insets;
    // Margins wider than the screen still leave one pixel, so the size is never zero or negative.
    const Vec2 size = glm::max(Screen::Size() - Vec2(left + right, top + bottom), Vec2(1.0f));
    return {left, bottom, size.x, size.y};
}

void ZARN_SafeArea::EnsureSimOverlay() {
    static Handle<Node> sim;
    if (!sim && Simulated()) {
        sim = CreatePersistent<Canvas>(kOverlayName, CanvasOrder::kSafeAreaBars);
        sim->Add<SafeSimBars>();
    }
}

void ZARN_SafeArea::FitAll() {
    if (rescan_.IsDue()) {
        // The list is renewed only when the timer is due. A canvas may go away in between, hence
        // the test of each handle below.
        roots_ = FindAll<Canvas>();
        std::erase_if(roots_, std::not_fn(IsFittable));
    }
    const auto share = [](Vec2 pixels) { return glm::clamp(pixels / Screen::Size(), 0.0f, 1.0f); };
    const Orvessa::Rect pixels = Rect();
    const auto safe = Orvessa::Rect::Between(share(pixels.Min()), share(pixels.Max()));
    for (const Handle<Canvas>& canvas : roots_) {
        if (canvas) {
            FitUnder(canvas, 0, safe);
        }
    }
}

void ZARN_SafeArea::FitUnder(Handle<Node> node, int depth, const Orvessa::Rect& safe) {
    for (int i = 0; i < node->ChildCount(); ++i) {
        const Handle<Node> child = node->Child(i);
        const std::string& name = child->Name();
        const bool namedAsRoot = name == "Elements" || name == "Root" || name == "Root1920";
        const auto root = namedAsRoot ? child->Get<LayoutRect>() : Handle<LayoutRect>();
        if (!root) {
            // Children of the canvas are at depth 0, so a limit of 1 lets the walk look at nodes
            // down to depth 2. A root ends the walk on its branch, adopted or not.
            if (depth <= kDeepestSearch && name != "Safe") {
                FitUnder(child, depth + 1, safe);
            }
        } else if (Adopt(*root)) {
            if (name == "Elements" || node->Name() == kHomeRowCanvas) {
                FitBlock(*root, safe);
            } else {
                MoveAnchors(*root, safe.Min(), safe.Max());
            }
        }
    }
}

void ZARN_SafeArea::FitBlock(LayoutRect& block, const Orvessa::Rect& safe) {
    constexpr float kSmallestRowShare = 0.55f;
    const Handle<LayoutRect> parent = block.ParentRect();
    const Vec2 room = parent ? safe.Size() * parent->Size() : Vec2(0.0f);
    if (room.x <= 1 || room.y <= 1) {
        return;
    }
    // The 1 caps the scale, so a block shrinks to fit but is not enlarged. The smaller ratio keeps
    // both of its sides inside.
    float scale = std::min({1.0f, room.x / kReferenceSize.x, room.y / kReferenceSize.y});
    if (parent->GetNode()->Name() != kHomeRowCanvas) {
        PlaceBlock(block, safe.Center(), Anchor::kCenter, scale);
        MoveBlock(block, Vec2(0.0f));
        return;
    }
    if (const std::optional<float> fitting = HomeRow::HudFitScale(block)) {
        // At a scale of 0.8 the row may go down to 0.55 * 0.8 = 0.44, so a fitting scale of 0.3 is
        // raised to 0.44.
        scale = Clamp(*fitting, kSmallestRowShare * scale, scale);
    }
    PlaceBlock(block, safe.Min(), Anchor::kBottomLeft, scale);
    // `HudShift` measures the row, so it has to come after `PlaceBlock` has given the block its
    // new anchor and scale.
    MoveBlock(block, {HomeRow::HudShift(block), 0});
}

}  // namespace Orvessa::Keepwright
