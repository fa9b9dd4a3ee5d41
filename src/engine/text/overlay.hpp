// Immediate labels over everything else: banners, covers, the language chooser, developer panels.
#pragma once

#include <string_view>

#include "engine/math/rect.hpp"
#include "engine/render/assets/texture.hpp"
#include "engine/text/font.hpp"
#include "engine/text/text_format.hpp"

namespace Orvessa {

struct OverlayStyle {
    Ref<Font> font{};  ///< none: the default font
    float size = 13;   ///< in screen pixels
    bool bold = false;
    bool wrap = true;
    TextAlign align = TextAlign::TopLeft;
    Color color = kWhite;
};

/// Nothing is kept: call these from `Update` or `LateUpdate` in every frame that is to show them.
/// Rectangles are screen pixels **from the top left**, y down. Later calls cover earlier ones, and
/// a lower depth covers a higher one.
///
///     const Overlay overlay(-20000);
///     overlay.Label({10, 10, 300, 40}, "profile: dev", {.size = 18, .bold = true});
class Overlay {
public:
    explicit Overlay(int depth = 0) : depth_(depth) {}

    void Fill(const Rect& area, Color color) const;
    void Picture(const Rect& area, Ref<Texture> texture, Color tint = kWhite) const;
    void Label(const Rect& area, std::string_view text, const OverlayStyle& style = {}) const;
    /// A label on a dark plate.
    void Box(const Rect& area, std::string_view text, const OverlayStyle& style = {}) const;
    /// A centred label on a plate. True in the frame in which a click or tap on it ends.
    bool Button(const Rect& area, std::string_view text, OverlayStyle style = {}) const;
    /// A tick box with a label. Returns `on`, flipped by a click.
    bool Toggle(const Rect& area, bool on, std::string_view text, OverlayStyle style = {}) const;

    /// The size of a label's text when it may be at most `width` wide.
    static Vec2 Measure(std::string_view text, const OverlayStyle& style, float width);

    /// The frame's stage: hands what was asked for to the renderer, and forgets it.
    static void Draw();

private:
    int depth_;
};

}  // namespace Orvessa
