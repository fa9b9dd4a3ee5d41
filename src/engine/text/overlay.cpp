/*
 * Collects rectangles and texts in one queue as they are asked for, and hands them to the screen
 * batch when Draw is called. Widgets are not remembered between frames: Button and Toggle replay
 * the frame's input events from the last press still open, and react if both press and release
 * fall inside their area. Draw must come after the frame's widgets and once per frame, because it
 * empties the queue and moves the shared press past the events they read.
 */
#include "engine/text/overlay.hpp"

#include <algorithm>

#include "engine/input/input.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/graphics.hpp"
#include "engine/text/text_mesh.hpp"

namespace Orvessa {
namespace {

constexpr Color kBoxPlate{0.05f, 0.04f, 0.03f, 0.85f};
constexpr Color kButtonEdge{0.59f, 0.43f, 0.22f, 1};
constexpr Color kButtonPlate{0.24f, 0.15f, 0.1f, 1};
constexpr float kHoverShade = 1.35f;
constexpr float kEdgeWidth = 2;
constexpr float kBoxPadding = 4;

/// A rectangle of colour or picture, or else a text.
struct Item {
    int depth = 0;
    Rect area{};
    Color color = kWhite;
    Ref<Texture> texture{};
    std::optional<TextMesh> text{};
};

std::vector<Item> queued;
/// Where the last press of an earlier frame began.
std::optional<Vec2> lastPress;

/// To the renderer's and the pointer's coordinates, which start at the bottom.
Rect Upright(const Rect& area) {
    // An area whose top value is 40 on a screen 600 high gets its lower edge at 560.
    return {area.x, static_cast<float>(Screen::Height()) - area.Top(), area.width, area.height};
}

TextFormat FormatOf(const OverlayStyle& style) {
    return {.size = style.size, .align = style.align, .bold = style.bold, .wrap = style.wrap};
}

Ref<Font> FontOf(const OverlayStyle& style) {
    return style.font ? style.font : Font::Default();
}

/// Follows this frame's presses from `press`, and reports each release with where it began.
void FollowPresses(std::optional<Vec2>& press, const auto& onRelease) {
    for (const InputEvent& event : Input::Events()) {
        const auto* mouse = std::get_if<MouseButtonEvent>(&event);
        const auto* touch = std::get_if<TouchEvent>(&event);
        const bool isMouse = mouse != nullptr && mouse->button == MouseButton::Left;
        const bool isTouch = touch != nullptr && (touch->phase == TouchPhase::Began ||
                                                  touch->phase == TouchPhase::Ended);
        // Other buttons and the movements of a finger leave the open press untouched.
        if (!isMouse && !isTouch) {
            continue;
        }
        const Vec2 position = isMouse ? mouse->position : touch->position;
        if (isMouse ? mouse->down : touch->phase == TouchPhase::Began) {
            press = position;
        } else if (isMouse && mouse->canceled) {
            press.reset();
        } else if (press) {
            // The press is cleared as it is reported, so a second release without a new press does
            // nothing.
            onRelease(*std::exchange(press, std::nullopt), position);
        }
    }
}

bool WasClicked(const Rect& area) {
    const Rect upright = Upright(area);
    // Works on a copy, so every widget in the frame starts from the same press. One begun in an
    // earlier frame can end in a click now.
    std::optional<Vec2> press = lastPress;
    bool clicked = false;
    FollowPresses(press, [&](Vec2 from, Vec2 to) {
        // Both ends must lie inside, so dragging onto a button or off it does not click it. The
        // result stays true if more releases follow in the same frame.
        clicked = clicked || (upright.Contains(from) && upright.Contains(to));
    });
    return clicked;
}

}  // namespace

void Overlay::Fill(const Rect& area, Color color) const {
    // An item without a texture is drawn as plain colour.
    Picture(area, nullptr, color);
}

void Overlay::Picture(const Rect& area, Ref<Texture> texture, Color tint) const {
    queued.push_back(
        {.depth = depth_, .area = Upright(area), .color = tint, .texture = std::move(texture)});
}

void Overlay::Label(const Rect& area, std::string_view text, const OverlayStyle& style) const {
    // Without a font the text is left out, while the plates around it are still drawn.
    if (const Ref<Font> font = FontOf(style)) {
        const TextLayout layout = LayOutText(*font, text, FormatOf(style), area.Size());
        // Layout units are screen pixels here, and the mesh is placed from the lower left corner
        // of the upright area.
        const TextPlacement placement{.origin = Upright(area).Min(), .pixelsPerUnit = 1};
        queued.push_back(
            {.depth = depth_, .text = BuildTextMesh(layout, {.color = style.color}, placement)});
    }
}

void Overlay::Box(const Rect& area, std::string_view text, const OverlayStyle& style) const {
    Fill(area, kBoxPlate);
    Label(area.Expanded(-kBoxPadding), text, style);
}

bool Overlay::Button(const Rect& area, std::string_view text, OverlayStyle style) const {
    const bool hovered = Upright(area).Contains(Input::MousePosition());
    // Edge, plate and label share one depth and rely on being queued in this order. The plate is 2
    // pixels smaller on each side, which leaves the edge showing as a frame.
    Fill(area, kButtonEdge);
    Fill(area.Expanded(-kEdgeWidth), kButtonPlate.Shaded(hovered ? kHoverShade : 1));
    style.align = TextAlign::Center;
    Label(area, text, style);
    return WasClicked(area);
}

bool Overlay::Toggle(const Rect& area, bool on, std::string_view text, OverlayStyle style) const {
    // A click flips the value before the label is made, so the new mark shows in the same frame.
    // The caller has to keep the returned value and pass it in next time.
    on = on != WasClicked(area);
    style.align = TextAlign::Left;
    Label(area, (on ? "☑ " : "☐ ") + std::string(text), style);
    return on;
}

Vec2 Overlay::Measure(std::string_view text, const OverlayStyle& style, float width) {
    const Ref<Font> font = FontOf(style);
    return font ? MeasureText(*font, text, FormatOf(style), width) : Vec2(0);
}

void Overlay::Draw() {
    // Clicks were already answered while the widgets were called, so releases need no action here;
    // only a press still open is carried into the next frame.
    FollowPresses(lastPress, [](Vec2, Vec2) {});
    std::vector<Item> items = std::exchange(queued, {});
    // Larger depths are drawn first and so lie behind. The sort must be stable: items of equal
    // depth keep the order of their calls, which holds a button's label above its plate.
    std::ranges::stable_sort(items, std::greater{}, &Item::depth);
    ScreenBatch& batch = Graphics::Overlay();
    for (const Item& item : items) {
        if (!item.text) {
            batch.AddRect({.texture = item.texture}, item.area, item.color);
            continue;
        }
        // The glyphs of one text may lie on several atlas pages, and each page needs a batch entry
        // with its own texture.
        for (const TextQuads& quads : *item.text) {
            batch.AddQuads({.material = ScreenTextMaterial(), .texture = quads.page},
                           quads.vertices);
        }
    }
}

}  // namespace Orvessa
