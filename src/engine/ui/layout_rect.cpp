/*
 * Turns anchors, pivot, anchored position and size offset into the node's local position and a
 * rectangle around its origin. The setters store their values and end in Refresh, which moves the
 * node and, when the rectangle differs, goes down to the children and reports the change to
 * Layout. OnPoseChanged runs the other way: it works the anchored position out again from a node
 * that was moved from outside. Both directions need parent_, so FindParent has to come before them
 * whenever the parent may have changed.
 */
#include "engine/ui/layout_rect.hpp"

#include "engine/ui/layout.hpp"

namespace Orvessa {

LayoutRect::LayoutRect(const Placement& placement)
    : anchorMin_(placement.anchorMin),
      anchorMax_(placement.anchorMax),
      pivot_(placement.pivot),
      position_(placement.offsetMin + (placement.offsetMax - placement.offsetMin) * pivot_),
      sizeOffset_(placement.offsetMax - placement.offsetMin),
      placed_(true) {}

Placement LayoutRect::GetPlacement() const {
    return {.anchorMin = anchorMin_,
            .anchorMax = anchorMax_,
            .offsetMin = OffsetMin(),
            .offsetMax = OffsetMax(),
            .pivot = pivot_};
}

void LayoutRect::Place(const Placement& placement) {
    anchorMin_ = placement.anchorMin;
    anchorMax_ = placement.anchorMax;
    pivot_ = placement.pivot;
    // Comes last because SetOffsets reads pivot_ and then refreshes with the new anchors.
    SetOffsets(placement.offsetMin, placement.offsetMax);
}

void LayoutRect::SetAnchors(Vec2 min, Vec2 max) {
    anchorMin_ = min;
    anchorMax_ = max;
    Refresh();
}

void LayoutRect::SetPivot(Vec2 pivot) {
    pivot_ = pivot;
    Refresh();
}

void LayoutRect::SetAnchoredPosition(Vec2 position) {
    position_ = position;
    Refresh();
}

void LayoutRect::SetSizeOffset(Vec2 sizeOffset) {
    sizeOffset_ = sizeOffset;
    Refresh();
}

void LayoutRect::SetOffsets(Vec2 min, Vec2 max) {
    sizeOffset_ = max - min;
    // The inverse of OffsetMin and OffsetMax: offsets 10 and 110 with a pivot of 0.5 give a size
    // offset of 100 and a position of 60.
    position_ = min + sizeOffset_ * pivot_;
    Refresh();
}

void LayoutRect::SetSize(Axis axis, float length) {
    // Between anchors 0 and 1 in a parent 200 wide, a length of 150 is stored as a size offset of
    // -50.
    sizeOffset_[axis] = length - AnchorSpan()[axis];
    Refresh();
}

std::array<Vec3, 4> LayoutRect::WorldCorners() const {
    const Node& node = *GetNode();
    return {node.ToWorld({rect_.x, rect_.y, 0}), node.ToWorld({rect_.x, rect_.Top(), 0}),
            node.ToWorld({rect_.Max(), 0}), node.ToWorld({rect_.Right(), rect_.y, 0})};
}

Rect LayoutRect::WorldRect() const {
    return BoxAroundCorners(GetNode()->WorldMatrix());
}

Rect LayoutRect::RectIn(Handle<Node> space) const {
    return BoxAroundCorners(InverseAffine(space->WorldMatrix()) * GetNode()->WorldMatrix());
}

Rect LayoutRect::BoxAroundCorners(const Mat4& matrix) const {
    const Vec2 corner = TransformPoint(matrix, {rect_.Min(), 0});
    const Vec2 across = Vec2(matrix[0]) * rect_.width;
    const Vec2 up = Vec2(matrix[1]) * rect_.height;
    // The matrix columns carry the two edges, and their negative parts reach the lower corner,
    // their positive parts the upper one. For 100 by 40 turned a quarter left, across is (0, 100)
    // and up is (-40, 0), so the box spans 40 by 100.
    return Rect::Between(corner + glm::min(across, 0.0f) + glm::min(up, 0.0f),
                         corner + glm::max(across, 0.0f) + glm::max(up, 0.0f));
}

Vec2 LayoutRect::ToLocal(Vec2 screenPoint) const {
    // Solved in the plane, so that a z scale of 0 does no harm. A flat node gives NaN, which no
    // rectangle contains.
    const Mat4& matrix = GetNode()->WorldMatrix();
    return glm::inverse(glm::mat2(matrix)) * (screenPoint - Vec2(matrix[3]));
}

bool LayoutRect::ContainsScreenPoint(Vec2 screenPoint) const {
    return rect_.Contains(ToLocal(screenPoint));
}

std::vector<LayoutRect*> LayoutRect::ActiveChildren() const {
    const Node& node = *GetNode();
    std::vector<LayoutRect*> children;
    for (int i = 0; i < node.ChildCount(); ++i) {
        if (LayoutRect* const child = IfActive(node.Child(i)->Get<LayoutRect>())) {
            children.push_back(child);
        }
    }
    return children;
}

std::unique_ptr<Component> LayoutRect::Copy() const {
    // Only the placement goes over. The parent and the parts are handles that belong to this node,
    // and the copy finds its own when it is created.
    return std::make_unique<LayoutRect>(GetPlacement());
}

void LayoutRect::OnCreated() {
    if (!placed_) {
        position_ = GetNode()->LocalPosition();
    }
    GetNode()->SetPoseWatcher(this);
    FindParent();
    Refresh();
}

void LayoutRect::OnEnabled() {
    // Enabling or disabling changes what ActiveChildren returns but not rect_, so Refresh would
    // not report it.
    Layout::MarkChanged(*this);
}

void LayoutRect::OnDisabled() {
    Layout::MarkChanged(*this);
}

void LayoutRect::OnParentChanged() {
    FindParent();
    Refresh();
}

void LayoutRect::OnPoseChanged() {
    const Node& node = *GetNode();
    const Vec2 local = node.LocalPosition();
    // A node that keeps its world pose under a new parent is moved before it is told of the parent.
    if (local != nodePosition_ || Handle<Node>(parent_) != node.Parent()) {
        FindParent();
        nodePosition_ = local;
        // No Refresh is needed here: the size does not depend on the position, and a new parent
        // also brings OnParentChanged, which refreshes.
        position_ = local - AnchorPoint();
    }
}

Vec2 LayoutRect::AnchorSpan() const {
    // Without a parent rectangle the span is zero, so the size offset is the whole size.
    return parent_ ? parent_->Size() * (anchorMax_ - anchorMin_) : Vec2(0.0f);
}

/// Where the anchored position counts from, in the parent's space.
Vec2 LayoutRect::AnchorPoint() const {
    if (!parent_) {
        return Vec2(0.0f);
    }
    return parent_->rect_.Min() + parent_->Size() * glm::mix(anchorMin_, anchorMax_, pivot_);
}

void LayoutRect::FindParent() {
    const Handle<Node> parent = GetNode()->Parent();
    parent_ = parent ? parent->Get<LayoutRect>() : Handle<LayoutRect>();
}

void LayoutRect::Refresh() {
    Node& node = *GetNode();
    // Recorded before the node is moved, so that OnPoseChanged recognises the move as this one and
    // leaves position_ alone.
    nodePosition_ = AnchorPoint() + position_;
    if (nodePosition_ != Vec2(node.LocalPosition())) {
        node.SetLocalPosition({nodePosition_, node.LocalPosition().z});
    }

    const Vec2 size = AnchorSpan() + sizeOffset_;
    const Rect rect{-size.x * pivot_.x, -size.y * pivot_.y, size.x, size.y};
    // Children are placed relative to this rectangle in local space, so a mere move of the node
    // does not concern them, and the descent stops where nothing was resized.
    if (rect != rect_) {
        rect_ = rect;
        RefreshChildren();
        Layout::MarkChanged(*this);
    }
}

void LayoutRect::RefreshChildren() {
    const Node& node = *GetNode();
    for (int i = 0; i < node.ChildCount(); ++i) {
        if (const Handle<LayoutRect> child = node.Child(i)->Get<LayoutRect>()) {
            // A child created before this rectangle found no parent then, and its Refresh reads
            // parent_.
            child->parent_ = this;
            child->Refresh();
        }
    }
}

Handle<LayoutRect> AddRect(Handle<Node> parent, std::string name, const Placement& placement) {
    return Node::Create(std::move(name), parent)->Add<LayoutRect>(placement);
}

}  // namespace Orvessa
