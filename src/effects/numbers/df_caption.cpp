/*
 * Draws the title and then one label for each item in front of the main camera; without a camera
 * nothing is drawn, not even the title.
 */
#include "effects/numbers/df_caption.hpp"

#include "engine/platform/screen.hpp"
#include "engine/render/camera.hpp"
#include "engine/text/overlay.hpp"

namespace Orvessa::Keepwright {
namespace {

// The text grows with the screen: 1080 / 36 gives 30, and below a height of 576 the least size of
// 16 holds.
OverlayStyle StyleOf(int linesOnScreen, int leastSize) {
    const int size = std::max(Screen::Height() / linesOnScreen, leastSize);
    return {.size = static_cast<float>(size), .bold = true};
}

void DrawTitle(const std::string& title) {
    const Vec2 screen = Screen::Size();
    OverlayStyle style = StyleOf(36, 16);
    style.color = {1, 0.92f, 0.6f};
    Overlay().Fill({10, screen.y - 46, 0.62f * screen.x, 36}, kBlack.WithAlpha(0.65f));
    Overlay().Label({18, screen.y - 42, screen.x, 40}, "DEV · " + title, style);
}

void DrawLabel(Vec2 screenPoint, const std::string& text) {
    // The projected y counts from the bottom and the overlay's from the top, so it is flipped: 300
    // of 1080 becomes 780.
    const Rect box{screenPoint.x - 90, Screen::Height() - screenPoint.y, 180, 30};
    OverlayStyle style = StyleOf(52, 13);
    style.align = TextAlign::Top;
    OverlayStyle shadow = style;
    shadow.color = kBlack.WithAlpha(0.7f);
    // Drawn first, one pixel off, so the text lies over its shadow.
    Overlay().Label({box.x + 1, box.y + 1, box.width, box.height}, text, shadow);
    Overlay().Label(box, text, style);
}

}  // namespace

void ZARN_DfCaption::LateUpdate() {
    const Handle<Camera> camera = Camera::Main();
    if (!camera) {
        return;
    }
    if (!Title.empty()) {
        DrawTitle(Title);
    }
    for (const Item& item : Items) {
        // A negative z lies behind the camera.
        if (const Vec3 seen = camera->WorldToScreen(item.at); seen.z >= 0) {
            DrawLabel(seen, item.text);
        }
    }
}

}  // namespace Orvessa::Keepwright
