/*
 * Sizes a rectangle when its component starts and then switches the component off; Apply can be
 * called again at any time.
 */
#include "base/ui_rect_resizer.hpp"

#include "engine/platform/screen.hpp"

namespace Orvessa::Keepwright {

void UI_RectResizer::Start() {
    Apply();
    SetEnabled(false);
}

void UI_RectResizer::Apply() {
    if (!rect) {
        rect = GetNode()->Get<LayoutRect>();
    }
    const float screenHeight = Screen::Size().y;
    Vec2 size = rect->Size();
    switch (action) {
        case Type::sizeOverride:
            // On a screen 1080 pixels high, a share of 0.1 gives 108 pixels. Shares of 0 or below
            // keep the present length.
            size.x = width > 0 ? width * screenHeight : size.x;
            size.y = height > 0 ? height * screenHeight : size.y;
            if (offset) {
                rect->SetAnchoredPosition(Vec2(offsetX, offsetY) * screenHeight);
            }
            break;
        case Type::matchWidthWithHeight:
            size.x = size.y;
            break;
        case Type::matchHeightWithWidth:
            size.y = size.x;
            break;
    }
    rect->SetSize(size);
}

}  // namespace Orvessa::Keepwright
