// The rectangle of a widget.
#pragma once

#include <array>

#include "engine/math/rect.hpp"
#include "engine/scene/node.hpp"
#include "engine/ui/placement.hpp"

namespace Orvessa {

class Canvas;
class CanvasGroup;
class Fitter;
class Graphic;
class LayoutElement;
class LayoutGroup;
class Outline;
class RectClip;

/// The interface components of one node, at most one of each kind. Each enters itself when it is
/// created, which spares drawing and layout the search for them.
struct WidgetParts {
    Handle<Canvas> canvas;
    Handle<CanvasGroup> canvasGroup;
    Handle<RectClip> clip;
    Handle<Graphic> graphic;
    Handle<Outline> outline;
    Handle<LayoutGroup> group;
    Handle<LayoutElement> element;
    Handle<Fitter> fitter;
};

/// Places its node in the parent's rectangle; the node's origin is the pivot. Every change is in
/// force at once, for the children too. Moving the node moves the anchored position with it.
class LayoutRect final : public Component {
public:
    /// 100 by 100, with the node's local position counted from the parent's centre.
    LayoutRect() = default;
    explicit LayoutRect(const Placement& placement);

    Placement GetPlacement() const;
    void Place(const Placement& placement);

    // Changing an anchor or the pivot keeps the anchored position and the size offset.
    Vec2 AnchorMin() const { return anchorMin_; }
    Vec2 AnchorMax() const { return anchorMax_; }
    Vec2 Pivot() const { return pivot_; }
    void SetAnchors(Vec2 min, Vec2 max);
    void SetAnchor(Vec2 both) { SetAnchors(both, both); }
    void SetPivot(Vec2 pivot);

    /// From the anchors to the pivot.
    Vec2 AnchoredPosition() const { return position_; }
    void SetAnchoredPosition(Vec2 position);
    /// How much larger it is than the space between its anchors: its size, when they coincide.
    Vec2 SizeOffset() const { return sizeOffset_; }
    void SetSizeOffset(Vec2 sizeOffset);

    // Setting one corner leaves the other where it is.
    Vec2 OffsetMin() const { return position_ - sizeOffset_ * pivot_; }
    Vec2 OffsetMax() const { return position_ + sizeOffset_ * (1.0f - pivot_); }
    void SetOffsets(Vec2 min, Vec2 max);
    void SetOffsetMin(Vec2 min) { SetOffsets(min, OffsetMax()); }
    void SetOffsetMax(Vec2 max) { SetOffsets(OffsetMin(), max); }

    // The true size, whatever the anchors. It changes around the pivot.
    Vec2 Size() const { return rect_.Size(); }
    float Width() const { return rect_.width; }
    float Height() const { return rect_.height; }
    void SetSize(Vec2 size) { SetSizeOffset(size - AnchorSpan()); }
    void SetSize(Axis axis, float length);
    void SetWidth(float width) { SetSize(kHorizontal, width); }
    void SetHeight(float height) { SetSize(kVertical, height); }

    /// In the node's own space.
    const Rect& LocalRect() const { return rect_; }
    /// Bottom left, top left, top right, bottom right. On an overlay canvas, screen pixels.
    std::array<Vec3, 4> WorldCorners() const;
    /// The upright box around the world corners.
    Rect WorldRect() const;
    /// The upright box around the corners, in another node's space.
    Rect RectIn(Handle<Node> space) const;
    /// A screen point in the node's own space, on an overlay canvas.
    Vec2 ToLocal(Vec2 screenPoint) const;
    bool ContainsScreenPoint(Vec2 screenPoint) const;

    /// The rectangles of the active children.
    std::vector<LayoutRect*> ActiveChildren() const;
    /// Empty when the parent node has none.
    Handle<LayoutRect> ParentRect() const { return parent_; }
    WidgetParts& Parts() { return parts_; }
    const WidgetParts& Parts() const { return parts_; }

    std::unique_ptr<Component> Copy() const override;

private:
    friend class Layout;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnParentChanged() override;
    void OnPoseChanged() override;

    Vec2 AnchorSpan() const;
    Vec2 AnchorPoint() const;
    void FindParent();
    void Refresh();
    void RefreshChildren();
    Rect BoxAroundCorners(const Mat4& matrix) const;

    Vec2 anchorMin_ = Anchor::kCenter;
    Vec2 anchorMax_ = Anchor::kCenter;
    Vec2 pivot_ = Anchor::kCenter;
    Vec2 position_{0.0f};
    Vec2 sizeOffset_{100.0f};

    Rect rect_;
    Vec2 nodePosition_{0.0f};  ///< where this last put its node
    Handle<LayoutRect> parent_;
    WidgetParts parts_;
    bool placed_ = false;
    bool awaitsLayout_ = false;
};

/// A new last child of `parent` with nothing but a rectangle.
Handle<LayoutRect> AddRect(Handle<Node> parent, std::string name, const Placement& placement = {});

/// A new last child of `parent` with a rectangle and a `T`:
/// `AddWidget<Image>(card, "Icon", Placement::Edges(8, 8, 72, 72), sprite)`.
template <class T, class... Args>
Handle<T> AddWidget(Handle<Node> parent, std::string name, const Placement& placement = {},
                    Args&&... args) {
    const Handle<Node> node = AddRect(parent, std::move(name), placement);
    return node->Add<T>(std::forward<Args>(args)...);
}

}  // namespace Orvessa
