/*
 * Fits the row of deploy cards to the screen: many cards are put in two rows, the whole is scaled
 * to the space available, and its lower left corner is held in place. FitBarLater is the timed way
 * in, and FitBar does one complete pass. Each pass ends by publishing the bar's extent for the
 * stage.
 */
#include "battle/presentation/bar_fit.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/layout.hpp"
#include "engine/ui/layout_groups.hpp"
#include "launch/option.hpp"
#include "stage/raid.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Many cards stand in two rows.
constexpr OnUnlessZero MayUseTwoRows{"-zarnbar2row"};

constexpr int kCardsForTwoRows = 9;
constexpr float kLeastScale = 0.5f;
constexpr float kMostScale = 1.3f;
constexpr float kLeastScaleForHeight = 0.6f;

void Move(Handle<Node> node, Vec2 pixels) {
    node->SetPosition(node->Position() + Vec3(pixels, 0));
}

}  // namespace

// Remembers the untouched placement and row options, so it has to be built before the first fit,
// while the grid still has its horizontal layout.
BarFit::BarFit(Handle<LayoutRect> grid)
    : grid_(grid),
      home_(grid->GetPlacement()),
      rowOptions_(grid->GetNode()->Get<HorizontalLayout>()->GetOptions()) {}

Steps BarFit::FitBarLater() {
    // Gives the layout two frames to settle before measuring. The second fit, half a second later,
    // takes in what has changed since.
    co_await NextFrame();
    co_await NextFrame();
    OneRow();
    FitBar();
    co_await Seconds(0.5f);
    FitBar();
}

void BarFit::FitBar() {
    const Handle<Node> grid = grid_;
    if (!grid->ActiveInHierarchy() || grid_->ActiveChildren().empty()) {
        return;
    }
    // Starts from scale 1 and the home placement; otherwise each pass would measure the result of
    // the last one and the scales would multiply.
    Restore();
    const Vec2 anchor = Ext().Min();
    TwoRows();
    // Changing the layout or the scale can shift the lower left corner, so the grid is moved back
    // to the remembered point after each.
    Move(grid, anchor - Ext().Min());
    const float rightBefore = Ext().Right();
    const float limit = kRightLimit * static_cast<float>(Screen::Width());
    const float scale = FitScale(limit);
    grid->SetLocalScale(scale);
    Move(grid, anchor - Ext().Min());
    Publish();
    Log::Info("[ZARN] hang o quan co x{} ({} o, mep phai {} -> {} px / gioi han {})",
              Format::Number(scale, "0.00"), grid->ChildCount(), Format::Number(rightBefore, "0"),
              Format::Number(Ext().Right(), "0"), Format::Number(limit, "0"));
}

void BarFit::OneRow() {
    const Handle<Node> grid = grid_;
    if (const auto rows = grid->Get<GridLayout>()) {
        // Removed at once, so that the grid never carries two layouts together.
        rows->DestroyNow();
        grid->Add<HorizontalLayout>(rowOptions_);
    }
}

void BarFit::Restore() {
    grid_->GetNode()->SetLocalScale(1);
    grid_->Place(home_);
    Layout::RebuildNow();
}

void BarFit::TwoRows() {
    const Handle<Node> grid = grid_;
    const std::vector<LayoutRect*> cards = grid_->ActiveChildren();
    // Nothing to do if two rows already stand, if there are eight cards or fewer, or if the option
    // forbids it.
    if (grid->Get<GridLayout>() || Count(cards) < kCardsForTwoRows || !MayUseTwoRows()) {
        return;
    }
    // Measured while the old layout still holds, because the new one needs the size up front.
    const Vec2 cell = cards.front()->Size();
    grid->Get<HorizontalLayout>()->DestroyNow();
    grid->Add<GridLayout>(GridOptions{
        .cellSize = cell, .spacing = {4, 6}, .alignment = Anchor::kBottomLeft, .rows = 2});
    Layout::RebuildNow();
    Log::Info("[ZARN] hang o quan -> 2 hang: {} o, o {}x{}", cards.size(),
              Format::Number(cell.x, "0"), Format::Number(cell.y, "0"));
}

// Takes the smaller of two scales. Cards from 100 to 1100 with a limit of 900 give 0.8 by width.
// If the height allows only 0.5, that is raised to 0.6, and the result is 0.6.
float BarFit::FitScale(float limit) const {
    const Rect cards = Ext();
    const float byWidth =
        std::clamp((limit - cards.x) / std::max(cards.width, 1.0f), kLeastScale, kMostScale);
    const float height = std::max(Top(Inactive::Skip) - cards.y, 1.0f);
    const float byHeight = BAR_MAX_H * static_cast<float>(Screen::Height()) / height;
    return std::min(byWidth, std::max(byHeight, kLeastScaleForHeight));
}

void BarFit::Publish() const {
    const Rect cards = Ext();
    // Hidden labels count here but not in FitScale, so the published top leaves room for captions
    // that may appear. The frame number tells readers how fresh the values are.
    Stage::deployBar = {.BarTop = Top(Inactive::Include),
                        .BarL = cards.x,
                        .BarR = cards.Right(),
                        .BarSet = Time::FrameCount()};
}

Rect BarFit::Ext() const {
    const std::vector<LayoutRect*> cards = grid_->ActiveChildren();
    // Needs at least one active card, which FitBar checks before anything is measured.
    Rect box = cards.front()->WorldRect();
    for (const LayoutRect* card : cards) {
        box = box.Union(card->WorldRect());
    }
    return box;
}

// Captions stand above their cards, so the cards' own box would give too low an edge.
float BarFit::Top(Inactive labels) const {
    float top = Ext().Top();
    for (const Handle<Label>& label : grid_->GetNode()->GetAllInTree<Label>(labels)) {
        top = std::max(top, label->GetRect()->WorldRect().Top());
    }
    return top;
}

}  // namespace Orvessa::Keepwright
