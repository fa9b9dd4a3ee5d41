// A window onto content that is larger than it.
#pragma once

#include "engine/ui/controls.hpp"

namespace Orvessa {

/// Shows a view's place in its content, and moves it. It sets the anchors of `handle`, whose parent
/// is the track. A press beside the handle brings the handle there.
class ScrollBar : public Selectable, public DragHandler {
public:
    /// 0 at the left or the bottom, 1 at the other end.
    float Value() const { return value_; }
    /// Sets both without raising `moved`.
    void Show(float value, float handleShare);

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    bool DragsAtOnce() const override { return true; }

    std::unique_ptr<Component> Copy() const override { return std::make_unique<ScrollBar>(*this); }

    Handle<LayoutRect> handle;
    Axis axis = kHorizontal;
    /// The player moved the handle to this value.
    Signal<float> moved;

private:
    void Relink(const CopyMap& copies) override;

    bool CanMove() const;
    float HandleStart() const { return value_ * (1.0f - handleShare_); }
    float PlaceInTrack(Vec2 screenPoint) const;

    float value_ = 0.0f;
    float handleShare_ = 1.0f;
    float grabOffset_ = 0.0f;  ///< from the handle's start, as a share of the track
};

/// What happens at the content's ends.
enum class ScrollMovement { Clamped, Elastic };

/// Moves `content`, a child of the viewport, by drag, inertia, wheel and bars. It hears pointers
/// through the graphics on or below its node, and does not clip: give the viewport a `RectClip`.
class ScrollView : public Widget, public DragHandler, public ScrollHandler {
public:
    /// `viewport`, or its own rectangle.
    Handle<LayoutRect> Viewport() const { return viewport ? viewport : GetRect(); }

    /// 0 shows the content's left or bottom end, 1 its right or top end; 0 when it all fits.
    float Position(Axis axis) const;
    /// Lays out what is pending first, so it can follow the filling of a list. Stops the motion.
    void SetPosition(Axis axis, float position);

    /// Ties a bar to the view, along the bar's axis.
    void SetBar(Handle<ScrollBar> bar);
    Handle<ScrollBar> Bar(Axis axis) const { return bars_[axis]; }

    bool IsRolling() const override;
    void OnDragPossible(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnScroll(const PointerEvent& event) override;

    std::unique_ptr<Component> Copy() const override { return std::make_unique<ScrollView>(*this); }

    Handle<LayoutRect> content;
    Handle<LayoutRect> viewport;
    bool horizontal = true;
    bool vertical = true;
    ScrollMovement movement = ScrollMovement::Elastic;
    float elasticity = 0.1f;  ///< about the seconds that springing back takes
    bool inertia = true;
    float decelerationRate = 0.135f;  ///< the share of its speed that is left after a second
    float wheelStep = 40.0f;          ///< units a notch
    Vec2 velocity{0.0f};              ///< units a second

private:
    /// The anchored positions of the content that leave no gap in the viewport.
    struct Range {
        float low = 0.0f;
        float high = 0.0f;

        float Hold(float position) const { return Clamp(position, low, high); }
    };

    struct Drag {
        int pointerId = kMousePointer;
        Vec2 pointerStart{0.0f};
        Vec2 contentStart{0.0f};
    };

    void OnCreated() override;
    void OnDisabled() override;
    void LateUpdate() override;
    void Relink(const CopyMap& copies) override;

    bool Scrolls(Axis axis) const { return content && (axis == kVertical ? vertical : horizontal); }
    Range RangeOf(Axis axis) const;
    void MoveContent(Axis axis, float position);
    void Coast(Axis axis, float seconds);
    void ShowOnBar(Axis axis) const;

    std::array<Handle<ScrollBar>, 2> bars_;
    std::optional<Drag> drag_;
    Vec2 lastPosition_{0.0f};
};

/// A clipped view that scrolls along one axis and stops at the ends. Its child "Content" starts
/// at the top or the left and spans the other axis; give it a length or a `SizeFitter`.
Handle<ScrollView> AddScrollView(Handle<Node> parent, std::string name, const Placement& placement,
                                 Axis axis);

}  // namespace Orvessa
