/*
 * Answers whether a screen rectangle is free of widgets, and how far it must move to become so.
 * One shared view keeps the safe area and a list of covers, gathered from the visible graphics of
 * the overlay canvases over the town. A timer decides when they are gathered again, so in between
 * answers rest on the last sweep. Each public question passes through that check before it reads
 * them.
 */
#include "ui/layout/free_view.hpp"

#include <algorithm>
#include <array>

#include "engine/platform/screen.hpp"
#include "engine/scene/registry.hpp"
#include "engine/ui/canvas.hpp"
#include "stage/canvas_order.hpp"
#include "ui/layout/on_screen.hpp"
#include "ui/layout/safe_area.hpp"
#include "ui/theme/sweep_timer.hpp"

namespace Orvessa::Keepwright {
namespace {

bool Holds(const Rect& outer, const Rect& inner) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.Right() <= outer.Right() &&
           inner.Top() <= outer.Top();
}

/// The shortest move that brings `place` inside `area`.
Vec2 WayToBeIn(const Rect& area, const Rect& place) {
    // With an area from 0 to 100 and a place from 90 to 110 the move is -10. A place larger than
    // the area cannot be brought inside; Has then rejects the move.
    return glm::max(area.Min() - place.Min(), Vec2(0.0f)) +
           glm::min(area.Max() - place.Max(), Vec2(0.0f));
}

/// The moves up, down and to the sides that bring `place` out from under `cover`.
std::array<Vec2, 4> WaysOut(const Rect& cover, const Rect& place) {
    // For a cover from 100 to 200 and a place from 150 to 180, the sideways moves are 50 to the
    // right and 80 to the left.
    return {Vec2(0, cover.Top() - place.y), Vec2(0, cover.y - place.Top()),
            Vec2(cover.Right() - place.x, 0), Vec2(cover.x - place.Right(), 0)};
}

bool LiesOverTown(const Canvas& canvas) {
    // Nested canvases are left out because the walk through a root's tree already reaches their
    // graphics.
    return canvas.IsActive() && canvas.IsRoot() && canvas.Space() == CanvasSpace::Overlay &&
           canvas.sortingOrder >= CanvasOrder::kScreens;
}

std::optional<Rect> PlaceOf(const Graphic& graphic) {
    if (!UsVisible(graphic)) {
        return {};
    }
    const auto* label = dynamic_cast<const Label*>(&graphic);
    return label != nullptr ? UsTextRect(*label) : UsScreenRect(*graphic.GetRect());
}

/// The safe area without the widgets of the screens over the town. It is asked many times a frame.
class FreeView {
public:
    bool Has(const Rect& place) {
        // The order matters: IsCovered refreshes the safe area that Holds then reads. The place is
        // shrunk a little, so one that lies flush with an edge still passes.
        return !IsCovered(place) && Holds(safe_, place.Expanded(-kSlack));
    }

    bool IsCovered(const Rect& place) {
        RefreshIfDue();
        return FirstOver(place.Expanded(-kSlack)) != covers_.end();
    }

    // A place that is already free gets a move of zero, not an empty result. Empty means that no
    // tried move is both within the limit on each axis and free.
    std::optional<Vec2> WayInto(const Rect& place, Vec2 farthest) {
        RefreshIfDue();
        const std::vector<Vec2> ways = WaysFrom(place);
        const auto nearest = std::ranges::find_if(ways, [&](Vec2 way) {
            const bool isNear = std::abs(way.x) <= farthest.x && std::abs(way.y) <= farthest.y;
            return isNear && Has(place.Moved(way));
        });
        return nearest == ways.end() ? std::nullopt : std::optional(*nearest);
    }

private:
    static constexpr float kSlack = 0.5f;  ///< pixels that may overlap

    /// Into the safe area, and from there to each side of each cover; the shortest first.
    std::vector<Vec2> WaysFrom(const Rect& place) {
        const Vec2 inside = WayToBeIn(safe_, place);
        std::vector<Vec2> ways{inside};
        // No other way can be shorter than the plain move into the safe area, so the covers matter
        // only if that spot is taken.
        if (Has(place.Moved(inside))) {
            return ways;
        }
        for (const Rect& cover : covers_) {
            for (const Vec2 out : WaysOut(cover, place.Moved(inside))) {
                // Each way clears one cover only. It may end under another one, which is why
                // WayInto tests every candidate again.
                ways.push_back(inside + out);
            }
        }
        std::ranges::sort(ways, {}, [](Vec2 way) { return Length(way); });
        return ways;
    }

    void RefreshIfDue() {
        if (sweep_.IsDue()) {
            Refresh();
        }
    }

    void Refresh() {
        safe_ = ZARN_SafeArea::Rect();
        covers_.clear();
        for (const Handle<Canvas>& canvas : FindAll<Canvas>()) {
            if (LiesOverTown(*canvas)) {
                AddThoseOf(*canvas->GetNode());
            }
        }
    }

    /// What lies inside another cover is left out.
    void AddThoseOf(const Node& canvas) {
        constexpr float kLargest = 0.5f;  // of the screen
        // Backdrops that fill the screen would otherwise leave no free place. At 1920 by 1080 the
        // limit is 1,036,800 square pixels, so a graphic of 1000 by 1000 still counts.
        const float limit = kLargest * Screen::Size().x * Screen::Size().y;
        for (const Handle<Graphic>& graphic : canvas.GetAllInTree<Graphic>()) {
            const std::optional<Rect> place = PlaceOf(*graphic);
            if (place && place->width * place->height < limit && !IsInsideAnother(*place)) {
                covers_.push_back(*place);
            }
        }
    }

    // It compares only with covers gathered so far, so a small one met before the larger one
    // around it stays in the list. That costs time but changes no answer about being covered.
    bool IsInsideAnother(const Rect& place) const {
        return std::ranges::any_of(covers_, [&](const Rect& other) { return Holds(other, place); });
    }

    std::vector<Rect>::const_iterator FirstOver(const Rect& place) const {
        return std::ranges::find_if(covers_,
                                    [&](const Rect& cover) { return cover.Overlaps(place); });
    }

    Rect safe_;
    std::vector<Rect> covers_;
    SweepTimer sweep_{0.25f};
};

FreeView& View() {
    // Built on first use and shared by all callers, so many questions in a frame do not each cause
    // a sweep.
    static FreeView view;
    return view;
}

}  // namespace

bool IsInFreeView(const Rect& place) {
    return View().Has(place);
}

// The safe area plays no part here: a place outside it with no widget above gives false.
bool IsUnderWidget(const Rect& place) {
    return View().IsCovered(place);
}

std::optional<Vec2> WayIntoFreeView(const Rect& place, Vec2 farthest) {
    return View().WayInto(place, farthest);
}

}  // namespace Orvessa::Keepwright
