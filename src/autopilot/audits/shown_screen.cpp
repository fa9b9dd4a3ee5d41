/*
 * Takes stock of the buttons and texts that can be seen, with their paths and screen rectangles.
 * `MeasureScreen` runs one search for each kind; both leave out the testers' overlays and whatever
 * has no visible graphic or no rectangle. `Measured` then decides whether an element is in reach,
 * from its scroll view and from popups over it. Buttons also get a hit test that names what covers
 * them.
 */
#include "autopilot/audits/shown_screen.hpp"

#include <algorithm>

#include "autopilot/steps/screen_rects.hpp"
#include "autopilot/steps/widgets.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/registry.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/event_system.hpp"
#include "engine/ui/scroll_view.hpp"
#include "ui/layout/safe_area.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Shown to testers only.
constexpr std::string_view kIgnored[] = {"~ZARN_TouchDbg", "~ZARN_ProfileOverlay", "~ZARN_SafeSim",
                                         "~ZARN_TestBadge"};

// Climbs from the node towards the root and stops at the first name that begins with an ignored
// prefix, so everything below an overlay is ignored with it. Past the root the handle is empty,
// which gives false.
bool UsIgnore(Handle<Node> node) {
    while (node && std::ranges::none_of(kIgnored, [&](std::string_view name) {
               return node->Name().starts_with(name);
           })) {
        node = node->Parent();
    }
    return bool(node);
}

/// A list shows only a part of it, or nothing.
bool UsScrolledOut(const Node& node, const Rect& rect) {
    const Handle<ScrollView> list = node.GetInParents<ScrollView>();
    const std::optional<Rect> window = list ? UsScreenRect(*list->Viewport()) : std::nullopt;
    // Both corners must lie inside the viewport, so a row that is only partly cut off counts as
    // scrolled out. With a viewport from 0 to 100, an element from 90 to 110 is out. Without a
    // list, or without a rectangle for its viewport, nothing is.
    return window && !(window->Contains(rect.Min()) && window->Contains(rect.Max()));
}

// Compares areas, not sides. On a screen of 1000 by 1000 the limit is 850,000, so a node of 950 by
// 900 fills it with 855,000, while one of 900 by 900 does not with 810,000. The node must have a
// `LayoutRect`.
bool FillsScreen(Handle<Node> node) {
    constexpr float kMostOfIt = 0.85f;
    const std::optional<Rect> rect = UsScreenRect(*node->Get<LayoutRect>());
    const Vec2 screen = Screen::Size();
    return rect && rect->width * rect->height >= kMostOfIt * screen.x * screen.y;
}

/// A popup over the whole screen takes its pointers.
bool UsBehindModal(Handle<Node> node, const Rect& rect) {
    // The first hit that decides ends the search. A hit inside the node, or one that holds it,
    // means the pointer gets through; a hit that fills the screen means it does not. Smaller
    // unrelated hits are passed over.
    for (const Handle<Node>& hit : EventSystem::Raycast(rect.Center())) {
        if (hit->IsInside(node) || node->IsInside(hit)) {
            return false;
        }
        if (FillsScreen(hit)) {
            return true;
        }
    }
    return false;
}

ShownElement Measured(Handle<Node> node, const Rect& rect) {
    // The scroll test comes first, so no ray is cast for an element that its list already hides.
    return {.node = node,
            .path = UsPath(node),
            .rect = rect,
            .inReach = !UsScrolledOut(*node, rect) && !UsBehindModal(node, rect)};
}

std::vector<ShownElement> MeasureButtons() {
    std::vector<ShownElement> shown;
    for (const Handle<Button>& button : FindAll<Button>()) {
        const Handle<Node> node = button->GetNode();
        // A button without a target is judged by the graphic on its own node, and is left out when
        // it has neither.
        const Handle<Graphic> graphic = button->target ? button->target : node->Get<Graphic>();
        const std::optional<Rect> rect = UsScreenRect(*button->GetRect());
        if (button->IsActive() && !UsIgnore(node) && graphic && UsVisible(*graphic) && rect) {
            shown.push_back(Measured(node, *rect));
            const Hit hit = TopHit(*button->GetRect());
            // A disabled button is still listed, but what lies over it is not noted, since it
            // takes no clicks anyway.
            if (!hit.ok && button->interactable) {
                shown.back().coveredBy = hit.text;
            }
        }
    }
    return shown;
}

std::vector<ShownElement> MeasureTexts() {
    std::vector<ShownElement> shown;
    for (const Handle<Label>& label : FindAll<Label>()) {
        const Handle<Node> node = label->GetNode();
        if (label->Text().empty() || UsIgnore(node) || !UsVisible(*label)) {
            continue;
        }
        if (const std::optional<Rect> rect = UsTextRect(*label)) {
            shown.push_back(Measured(node, *rect));
            shown.back().text = label->Text();
        }
    }
    return shown;
}

}  // namespace

// Nothing waits between the measurements, so the size, the safe area, the buttons and the texts
// all belong to the same frame.
ShownScreen MeasureScreen() {
    return {.size = Screen::Size(),
            .safe = ZARN_SafeArea::Rect(),
            .buttons = MeasureButtons(),
            .texts = MeasureTexts()};
}

}  // namespace Orvessa::Keepwright
