/*
 * Collects the roots of changed layout trees and lays them out together. `MarkChanged` climbs to
 * the outermost group concerned and queues it once; `RebuildNow` works through the queue. For one
 * axis at a time, a tree is fitted from the leaves up and then arranged from the root down.
 */
#include "engine/ui/layout.hpp"

#include <utility>

#include "engine/ui/graphic.hpp"
#include "engine/ui/layout_groups.hpp"
#include "engine/ui/layout_sizes.hpp"

namespace Orvessa {
namespace {

/// One tree's layout can resize another's root. Trees that keep doing so wait for the next frame.
constexpr int kMostRounds = 16;

std::vector<Handle<LayoutRect>> waiting;
std::int64_t rebuildCount = 0;

bool HasGroup(const LayoutRect& rect) {
    return IfActive(rect.Parts().group) != nullptr;
}

/// Innermost first, since a group that leaves its members' sizes alone measures them as they are.
void FitTree(LayoutRect& rect, Axis axis) {
    if (HasGroup(rect)) {
        for (LayoutRect* const child : rect.ActiveChildren()) {
            FitTree(*child, axis);
        }
    }
    if (Fitter* const fitter = IfActive(rect.Parts().fitter)) {
        fitter->Fit(axis);
    }
}

// Outermost first, the reverse of fitting: a group sets the sizes of its members, and a member
// that is a group then divides what it was given.
void ArrangeTree(LayoutRect& rect, Axis axis) {
    if (HasGroup(rect)) {
        rect.Parts().group->Arrange(axis);
        for (LayoutRect* const child : rect.ActiveChildren()) {
            ArrangeTree(*child, axis);
        }
    }
}

void Rebuild(LayoutRect& root) {
    ++rebuildCount;
    // One axis is finished before the next starts, because a length may depend on the other one,
    // as a text's height does on its width.
    for (const Axis axis : kAxes) {
        FitTree(root, axis);
        ArrangeTree(root, axis);
    }
}

}  // namespace

void Layout::RebuildNow() {
    for (int round = 0; round < kMostRounds && !waiting.empty(); ++round) {
        // Takes the whole list out, so that roots queued during this round go into a fresh one and
        // do not disturb the loop. What is left after the last round stays queued for the next
        // call.
        for (const Handle<LayoutRect>& root : std::exchange(waiting, {})) {
            if (IfActive(root) != nullptr) {
                Guarded([&] { Rebuild(*root); });
            }
            // Only now, so that the tree's own resizing does not queue it again.
            if (root) {
                root->awaitsLayout_ = false;
            }
        }
    }
}

void Layout::MarkChanged(LayoutRect& rect) {
    LayoutRect* root = &rect;
    // Stops at the first parent without an active group. For a cell in a grid, in a row, on a
    // plain panel, the row is queued.
    while (root->parent_ && HasGroup(*root->parent_)) {
        root = root->parent_.Get();
    }
    const bool hasWork = HasGroup(*root) || IfActive(root->Parts().fitter) != nullptr;
    // Tests and sets the flag in one step, so a root is in the queue once however many changes it
    // sees.
    if (hasWork && !std::exchange(root->awaitsLayout_, true)) {
        waiting.emplace_back(root);
    }
}

SizeWish Layout::WishOf(const LayoutRect& rect, Axis axis) {
    const WidgetParts& parts = rect.Parts();
    // The graphic can only raise the group's preferred length, while an element's lengths replace
    // both.
    SizeWish wish = HasGroup(rect) ? parts.group->Wish(axis) : SizeWish{};
    if (Graphic* const graphic = IfActive(parts.graphic)) {
        wish.preferred = std::max(wish.preferred, graphic->PreferredSize(axis));
    }
    if (const LayoutElement* const element = IfActive(parts.element)) {
        wish = element->Override(wish, axis);
    }
    // An element may give only a minimum: with 100 against a graphic's 60, the preferred length
    // becomes 100.
    wish.preferred = std::max(wish.preferred, wish.min);
    return wish;
}

std::int64_t Layout::RebuildCount() {
    return rebuildCount;
}

void LayoutWidget::MarkChanged() {
    if (GetRect()) {
        Layout::MarkChanged(*GetRect());
    }
}

}  // namespace Orvessa
