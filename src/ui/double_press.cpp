/*
 * Lays a clear catcher over the pressed point, on a canvas of its own that destroys itself once
 * `kLongestDoublePress` has passed.
 */
#include "ui/double_press.hpp"

#include "engine/ui/canvas.hpp"
#include "stage/canvas_order.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

class PressShield : public Component {
    void Update() override {
        if (Time::Unscaled() - madeAt_ > kLongestDoublePress) {
            GetNode()->Destroy();
        }
    }

    float madeAt_ = Time::Unscaled();
};

}  // namespace

void ShieldFromDoublePress(Vec2 screenPoint) {
    constexpr Vec2 kReach{60, 60};
    const Handle<LayoutRect> canvas =
        Kit::Rect(Kit::MakeCanvas("~PressShield", CanvasOrder::kTapMarks));
    const auto place = Placement::At(canvas->Pivot(), canvas->ToLocal(screenPoint), kReach);
    // `Panel` makes images that let presses through, so catching has to be switched on here.
    Kit::Panel(canvas, "Catcher", "", place, kClear)->catchesPointer = true;
    canvas->GetNode()->Add<PressShield>();
}

}  // namespace Orvessa::Keepwright
