// The HUD's building blocks. None catches the pointer: `PointerRouter` does the hit tests.
#pragma once

#include "engine/render/assets/sprite.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/layout_rect.hpp"

namespace Orvessa::Keepwright::Combat {

// Places are counted from the parent's centre, in pixels of the reference layout.

struct Shape {
    Ref<Sprite> sprite{};  ///< none is a rectangle
    Vec2 at{0};
    Vec2 size{0};
    Color color = kWhite;
};

struct Caption {
    std::string text{};
    Vec2 at{0};
    Vec2 box{0};
    float size = 18;  ///< it shrinks where its box is too narrow
    Color color = kWhite;
    bool bold = true;
};

/// Of a round button under a finger.
inline constexpr float kPressedScale = 0.93f;

Handle<Image> Img(Handle<Node> parent, std::string name, const Shape& shape);
Handle<Label> Tx(Handle<Node> parent, std::string name, const Caption& caption);
/// Sets a text in the language on show, so that setting it every frame costs no new layout.
void Say(Handle<Label> label, std::string_view text);

// At a screen point. A hidden or missing control is never hit.
bool InCircle(Handle<LayoutRect> control, Vec2 point, float radii);
bool InRect(Handle<LayoutRect> control, Vec2 point);

// ---- The white round shapes of the HUD and its markers, each made on first use

const Ref<Sprite>& Disc();
const Ref<Sprite>& Ring();
/// Thin and blurred; one world unit across.
const Ref<Sprite>& SoftRing();

}  // namespace Orvessa::Keepwright::Combat
