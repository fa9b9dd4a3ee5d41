/*
 * Starts a battle, switches it to manual control and holds two fingers down at once, one on the
 * stick and one on the kO4 button, while it logs the layout's measures and takes the picture. The
 * order matters: the log and the picture come before either finger is lifted, and the battle is
 * ended last.
 */
#include "autopilot/scenarios/loadout/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/hud.hpp"
#include "engine/platform/screen.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The name of the layout's picture.
constexpr TextOption PictureName{"-zarnshot", "LAYOUT"};

// How far the two fingers are dragged, in pixels of the canvas.
constexpr Vec2 kStickDrag{63, 45};
constexpr Vec2 kSkillDrag{-110, 40};

void LogLayout(Autopilot& run, Vec2 stick) {
    const auto number = [](float value) { return Format::Number(value, "0.00"); };
    const Rect safe = Screen::SafeArea();
    run.L(
        "MAN HINH {}x{} (ti le {}) safe (x:{}, y:{}, width:{}, height:{}) scale {} | nut1 {} nut4 "
        "{} can {} doi che do {}",
        Screen::Width(), Screen::Height(), number(Screen::Size().x / Screen::Size().y),
        number(safe.x), number(safe.y), number(safe.width), number(safe.height),
        number(ZARN_CombatHud::Scale()), Format::Vector(TestPort::ButtonScreen(kO1)),
        Format::Vector(TestPort::ButtonScreen(kO4)), Format::Vector(stick),
        Format::Vector(TestPort::ToggleScreen()));
}

}  // namespace

Steps LayoutShots(Autopilot& run) {
    co_await StartHeroBattle(run, /*stage=*/1, /*decoys=*/0);
    // A failed start is reported through this flag, and then there are no controls to press.
    if (run.failed) {
        co_return;
    }
    co_await Seconds(1.2f);
    co_await TapToManual(run, "TU DIEU KHIEN");

    const Finger left(301);
    const Finger right(302);
    const Vec2 stick = TestPort::JoyScreen();
    co_await left.Press(stick);
    // The drag grows with the HUD: at a scale of 2, {63, 45} becomes {126, 90}.
    left.MoveTo(stick + kStickDrag * ZARN_CombatHud::Scale());
    const Vec2 button = TestPort::ButtonScreen(kO4);
    co_await right.Press(button);
    co_await right.HoldAt(button + kSkillDrag * ZARN_CombatHud::Scale(), /*seconds=*/0.5f);
    co_await Seconds(0.3f);
    LogLayout(run, stick);
    co_await run.Shot(PictureName());

    // Release is given the button's own place, not the dragged point.
    co_await right.Release(button);
    co_await left.Release(stick);
    co_await Seconds(0.3f);
    co_await EndBattle(run, "BO CUC");
}

}  // namespace Orvessa::Keepwright
