#include "engine/ui/canvas.hpp"

#include "engine/platform/screen.hpp"
#include "engine/scene/registry.hpp"
#include "engine/ui/canvas_scaler.hpp"
#include "engine/ui/layout.hpp"
#include "engine/ui/world_canvas_renderer.hpp"

namespace Orvessa {

void Canvas::UpdateAll() {
    for (const Handle<Canvas>& canvas : FindAll<Canvas>()) {
        canvas->FitToScreen();
        if (canvas->space_ == CanvasSpace::World) {
            canvas->GetNode()->Get<WorldCanvasRenderer>()->sortingOrder = canvas->sortingOrder;
        }
    }
    Layout::RebuildNow();
}

Handle<Canvas> Canvas::Root() const {
    const Handle<Node> parent = GetNode()->Parent();
    const Handle<Canvas> outer = parent ? parent->GetInParents<Canvas>() : Handle<Canvas>();
    return outer ? outer->Root() : const_cast<Canvas*>(this);
}

float Canvas::ScaleFactor() const {
    const CanvasScaler* const scaler = IfActive(Root()->GetNode()->Get<CanvasScaler>());
    return scaler != nullptr ? scaler->ScaleFor(Screen::Size()) : 1.0f;
}

void Canvas::FitToScreen() {
    Node& node = *GetNode();
    const bool fitted = std::exchange(fitsScreen_, space_ == CanvasSpace::Overlay && IsRoot());
    if (!fitsScreen_) {
        if (fitted) {
            // Put inside another canvas: it fills its new parent, at that canvas's scale.
            node.SetLocalPose(Vec3(0.0f), Quat(), Vec3(1.0f));
            GetRect()->Place({});
        }
        return;
    }

    const float scale = ScaleFactor();
    GetRect()->SetSize(Screen::Size() / scale);
    const Handle<Node> parent = node.Parent();
    const Vec3 center(Screen::Size() * GetRect()->Pivot(), 0.0f);
    const Vec3 position = parent ? parent->ToLocal(center) : center;
    const Quat rotation = parent ? Inverse(parent->Rotation()) : Quat();
    const Vec3 scales = parent ? scale / parent->WorldScale() : Vec3(scale);
    if (position != node.LocalPosition() || rotation != node.LocalRotation() ||
        scales != node.LocalScale()) {
        node.SetLocalPose(position, rotation, scales);
    }
}

void Canvas::OnCreated() {
    Widget::OnCreated();
    GetRect()->Parts().canvas = this;
    if (space_ == CanvasSpace::World) {
        GetNode()->Add<WorldCanvasRenderer>(this);
    }
    FitToScreen();
}

}  // namespace Orvessa
