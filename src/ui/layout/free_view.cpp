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

/// The widgets of the screens over the town. What lies inside another is left out.
class Covers : private Subscriber {
public:
    Covers() {
        const auto hurry = [this](auto...) { due_ = 0; };
        Stage::viewChanged.Connect(this, hurry);
        Stage::panelChanged.Connect(this, hurry);
    }

    const std::vector<Rect>& Now() {
        constexpr float kSeconds = 0.25f;
        if (Time::Unscaled() >= due_) {
            due_ = Time::Unscaled() + kSeconds;
            places_.clear();
            for (const Handle<Canvas>& canvas : FindAll<Canvas>()) {
                if (LiesOverTown(*canvas)) {
                    AddThoseOf(*canvas->GetNode());
                }
            }
        }
        return places_;
    }

private:
    void AddThoseOf(const Node& canvas) {
        constexpr float kLargest = 0.5f;  // of the screen
        const float limit = kLargest * Screen::Size().x * Screen::Size().y;
        for (const Handle<Graphic>& graphic : canvas.GetAllInTree<Graphic>()) {
            const std::optional<Rect> place = PlaceOf(*graphic);
            if (place && place->width * place->height < limit && !IsInsideAnother(*place)) {
                places_.push_back(*place);
            }
        }
    }

    bool IsInsideAnother(const Rect& place) const {
        return std::ranges::any_of(places_, [&](const Rect& other) { return Holds(other, place); });
    }

    std::vector<Rect> places_;
    float due_ = 0;
};

/// The shortest way up, down or to a side into free view, by no more than its own size.
std::optional<Vec2> StepAside(const Rect& place) {
    constexpr int kSteps = 10;
    constexpr Vec2 kWays[] = {{0, 1}, {0, -1}, {1, 0}, {-1, 0}};
    for (int step = 0; step <= kSteps; ++step) {
        for (const Vec2 way : kWays) {
            const Vec2 aside = way * place.Size() * (static_cast<float>(step) / kSteps);
            if (IsInFreeView({place.x + aside.x, place.y + aside.y, place.width, place.height})) {
                return aside;
            }
        }
    }
    return {};
}

}  // namespace

bool IsInFreeView(const Rect& place) {
    static Covers covers;
    return Holds(ZARN_SafeArea::Rect(), place) &&
           std::ranges::none_of(covers.Now(),
                                [&](const Rect& cover) { return cover.Overlaps(place); });
}

void GivesWay::LateUpdate() {
    const Handle<LayoutRect> rect = GetNode()->Get<LayoutRect>();
    const std::optional<Vec2> aside = StepAside(rect->WorldRect());
    const Handle<CanvasGroup> group = GetNode()->GetOrAdd<CanvasGroup>();
    group->alpha = aside ? 1 : 0;
    group->catchesPointer = aside.has_value();
    rect->SetAnchoredPosition(rect->AnchoredPosition() + aside.value_or(Vec2(0.0f)));
}

}  // namespace Orvessa::Keepwright
