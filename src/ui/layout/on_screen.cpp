/*
 * Decides whether widgets can be seen and where, from their alpha, their size and the kind of
 * canvas they are on. `UsScreenRect` and `UsTextRect` share `IsOnOverlay`, because world
 * coordinates are taken as screen pixels only on an overlay canvas. The tests are independent: a
 * rectangle says nothing about alpha, and `UsVisible` says nothing about place.
 */
#include "ui/layout/on_screen.hpp"

#include "engine/platform/screen.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/widget_effects.hpp"

namespace Orvessa::Keepwright {
namespace {

bool IsOnOverlay(const Node& node) {
    const Handle<Canvas> canvas = node.GetInParents<Canvas>();
    return canvas && canvas->Space() == CanvasSpace::Overlay;
}

}  // namespace

bool UsVisible(const Graphic& graphic) {
    constexpr float kLeastAlpha = 0.08f;
    if (!graphic.IsActive() || graphic.color.a < kLeastAlpha) {
        return false;
    }
    for (Handle<Node> node = graphic.GetNode(); node; node = node->Parent()) {
        const Handle<CanvasGroup> group = node->Get<CanvasGroup>();
        if (group && group->alpha < kLeastAlpha) {
            return false;
        }
    }
    return true;
}

std::optional<Rect> UsScreenRect(const LayoutRect& rect) {
    constexpr float kLeastPixels = 2;
    const Rect onScreen = rect.WorldRect();
    const bool isSeen = std::min(onScreen.width, onScreen.height) > kLeastPixels;
    return isSeen && IsOnOverlay(*rect.GetNode()) ? std::optional(onScreen) : std::nullopt;
}

bool CoversScreen(const LayoutRect& rect) {
    constexpr float kSlack = 2;  // pixels
    // The slack lets a page that ends a pixel short of an edge still count. Holding two opposite
    // corners is enough for an upright rectangle to hold the whole screen.
    const Rect place = rect.WorldRect().Expanded(kSlack);
    return place.Contains(Vec2(0.0f)) && place.Contains(Screen::Size());
}

std::optional<Rect> UsTextRect(const Label& text) {
    constexpr float kLeastUnits = 1;
    const Node& node = *text.GetNode();
    const Rect glyphs = text.TextBounds();
    if (std::min(glyphs.width, glyphs.height) < kLeastUnits || !IsOnOverlay(node)) {
        return {};
    }
    return Rect::Between(node.ToWorld({glyphs.Min(), 0}), node.ToWorld({glyphs.Max(), 0}));
}

}  // namespace Orvessa::Keepwright
