// Arrows on a room's HUD that point at places.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/math/rect.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpHud;

/// An arrow over the place while that is in view, else at the edge of the screen, on the way there.
class MpPointerArrow {
public:
    /// Widths are in pixels of a screen that is 720 high.
    struct Style {
        std::string name;
        float side = 70;  ///< kept free at the sides, and at the top
        float top = 120;
        float lowestEdge = 250;    ///< above the controls
        bool alwaysNamed = false;  ///< or else only at the edge
        // Over a place it floats so high, by so much more and less, so far ahead in its swing.
        float over = 18;
        float swing = 8;
        float phase = 0;  ///< radians
    };
    explicit MpPointerArrow(Style style) : style_(std::move(style)) {}

    struct Aim {
        Vec3 at{0.0f};
        float up = 2.6f;   ///< metres above it
        std::string text;  ///< rich, in the language on show
        Color arrow = Color::Hex(0xFFD65A);
        Color textColor{1, 0.88f, 0.45f};
        float left = 0;  ///< the width of a mode's panels there
    };
    void PointAt(const ZARN_MpLab& lab, const Aim& aim);
    /// At the edge of the screen it goes below these boxes. Over a place it stays, and its text
    /// goes above.
    void KeepClearOf(std::initializer_list<Rect> boxes);
    /// What it covers, with its text; empty while it is hidden.
    Rect Box() const;
    void Hide();

private:
    void Build(const MpHud& hud);
    void StandOver(Vec3 screen);
    void StandAtEdge(Vec3 screen, float left);
    /// `left` is where the panels end, on the HUD.
    void KeepTextInView(float left) const;
    Rect TextBox() const;

    Style style_;
    Handle<Image> image_;
    Handle<Label> label_;
    bool isAtEdge_ = false;
    Vec2 textSize_{0.0f};  ///< half of it
};

/// The width of the map, the chat and the commands at the left of a war, for `MpPointerArrow::Aim`.
float WarPanels();

/// The arrow that leads the player to where he should go. It shows only in a frame in which it is
/// pointed. At the edge of the screen it has a word on what is there.
class MpObjectiveArrow : public MpLayer {
public:
    using MpLayer::MpLayer;

    void ObjArrowAt(Vec3 target, std::string_view word);
    const MpPointerArrow& Arrow() const { return arrow_; }

private:
    void Prepare() override { arrow_.Hide(); }

    MpPointerArrow arrow_{{.name = "objArrow"}};
};

}  // namespace Orvessa::Keepwright
