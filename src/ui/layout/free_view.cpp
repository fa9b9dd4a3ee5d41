#include "ui/layout/free_view.hpp"

#include <algorithm>

#include "engine/platform/screen.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/canvas_group.hpp"
#include "stage/canvas_order.hpp"
#include "stage/stage.hpp"
#include "ui/layout/on_screen.hpp"
#include "ui/layout/safe_area.hpp"

namespace Orvessa::Keepwright {
namespace {

bool Holds(const Rect& outer, const Rect& inner) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.Right() <= outer.Right() &&
           inner.Top() <= outer.Top();
}

/// The shortest move that brings `place` inside `area`.
Vec2 WayInto(const Rect& area, const Rect& place) {
    return glm::max(area.Min() - place.Min(), Vec2(0.0f)) +
           glm::min(area.Max() - place.Max(), Vec2(0.0f));
}

/// The shortest move up, down or to a side that brings `place` out from under `cover`.
Vec2 WayOut(const Rect& cover, const Rect& place) {
    const Vec2 ways[] = {{0, cover.Top() - place.y},
                         {0, cover.y - place.Top()},
                         {cover.Right() - place.x, 0},
                         {cover.x - place.Right(), 0}};
    return std::ranges::min(ways, {}, [](Vec2 way) { return Length(way); });
}

Rect Moved(const Rect& place, Vec2 way) {
    return {place.x + way.x, place.y + way.y, place.width, place.height};
}

bool LiesOverTown(const Canvas& canvas) {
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
class FreeView : private Subscriber {
public:
    FreeView() {
        const auto hurry = [this](auto...) { due_ = 0; };
        Stage::viewChanged.Connect(this, hurry);
        Stage::panelChanged.Connect(this, hurry);
    }

    bool Has(const Rect& place) {
        RefreshIfDue();
        const Rect seen = place.Expanded(-kSlack);
        return Holds(safe_, seen) && FirstOver(seen) == covers_.end();
    }

    /// The way to a free place, unless that is farther than the place's own size.
    std::optional<Vec2> StepAside(const Rect& place) {
        constexpr int kMostCovers = 3;
        RefreshIfDue();
        Rect moved = Moved(place, WayInto(safe_, place));
        for (int passed = 0; passed < kMostCovers; ++passed) {
            const auto cover = FirstOver(moved.Expanded(-kSlack));
            moved = cover == covers_.end() ? moved : Moved(moved, WayOut(*cover, moved));
        }
        const Vec2 way = moved.Min() - place.Min();
        const bool isNear = std::abs(way.x) <= place.width && std::abs(way.y) <= place.height;
        return isNear && Has(moved) ? std::optional(way) : std::nullopt;
    }

private:
    static constexpr float kSlack = 0.5f;  ///< pixels that may overlap

    void RefreshIfDue() {
        constexpr float kSeconds = 0.25f;
        if (Time::Unscaled() >= due_) {
            due_ = Time::Unscaled() + kSeconds;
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
        const float limit = kLargest * Screen::Size().x * Screen::Size().y;
        for (const Handle<Graphic>& graphic : canvas.GetAllInTree<Graphic>()) {
            const std::optional<Rect> place = PlaceOf(*graphic);
            if (place && place->width * place->height < limit && !IsInsideAnother(*place)) {
                covers_.push_back(*place);
            }
        }
    }

    bool IsInsideAnother(const Rect& place) const {
        return std::ranges::any_of(covers_, [&](const Rect& other) { return Holds(other, place); });
    }

    std::vector<Rect>::const_iterator FirstOver(const Rect& place) const {
        return std::ranges::find_if(covers_,
                                    [&](const Rect& cover) { return cover.Overlaps(place); });
    }

    Rect safe_;
    std::vector<Rect> covers_;
    float due_ = 0;
};

FreeView& View() {
    static FreeView view;
    return view;
}

}  // namespace

bool IsInFreeView(const Rect& place) {
    return View().Has(place);
}

void GivesWay::LateUpdate() {
    const Handle<LayoutRect> rect = GetNode()->Get<LayoutRect>();
    const std::optional<Vec2> aside = View().StepAside(rect->WorldRect());
    const Handle<CanvasGroup> group = GetNode()->GetOrAdd<CanvasGroup>();
    group->alpha = aside ? 1 : 0;
    group->catchesPointer = aside.has_value();
    if (aside && *aside != Vec2(0.0f)) {
        rect->SetAnchoredPosition(rect->AnchoredPosition() + *aside);
    }
}

}  // namespace Orvessa::Keepwright
