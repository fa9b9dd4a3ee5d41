/*
 * Runs the touch layout's share of a frame: keys that act as buttons, lost fingers, the control
 * arbiter and the count of hidden frames. MobRefresh then shows the resulting state on the button
 * and the debug overlay.
 */
#include "combat/touch/touch_layer.hpp"

#include "combat/controls/picking.hpp"
#include "combat/diagnostics.hpp"
#include "combat/touch/touch_options.hpp"
#include "engine/input/input.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright::Combat {

void TouchLayer::Tick(const Sim::Unit& hero, std::span<const Ptr> pointers) {
    tapTest_.Tick(*controls_.link.sim, controls_.link.now());
    MobKeys(hero);
    // Lost fingers are dealt with before the router is asked what it holds, so that they do not
    // count as touching.
    router_.MobReleaseLost(pointers);
    const bool touching =
        router_.Holds(Cap::Skill) || router_.Holds(Cap::Joy) || router_.Holds(Cap::Attack);
    controls_.arbiter.MobTick(hero, touching, Length(router_.joyVec));
    CountOcclusion(hero);
}

void TouchLayer::MobKeys(const Sim::Unit& hero) {
    const bool isTyping = Stage::IsOpen(Stage::Panel::Chat);
    if (Input::Pressed(Key::Space) && !isTyping) {
        atkFromKey_ = true;
        controls_.attack.MobAttackPress(hero, Length(router_.joyVec));
    }
    // The release is not tied to the chat being closed, or a press begun before it opened would
    // stay held. The flag keeps an idle Space key from releasing an attack held by a finger.
    if (atkFromKey_ && !Input::Held(Key::Space)) {
        atkFromKey_ = false;
        controls_.attack.Release();
    }
    if (Input::Pressed(Key::Tab) && !isTyping) {
        controls_.targeting.CycleTarget(hero);
    }
}

void TouchLayer::CountOcclusion(const Sim::Unit& hero) {
    const Battle& sim = *controls_.link.sim;
    const int lock = controls_.targeting.lockB;
    const auto isHidden = [&](Sim::BattleVector2 point) {
        return view_.UnderControl(BattleToScreen(ToVec(point)));
    };
    TouchRecord& record = controls_.link.record;
    ++record.occFrames;
    record.occHeroFrames += isHidden(hero.position) ? 1 : 0;
    if (Alive(sim, lock) && isHidden(sim._buildings[lock].worldCenterPosition)) {
        ++record.occLockFrames;
    }
}

void TouchLayer::MobRefresh(const Sim::Unit& hero) {
    const Battle& sim = *controls_.link.sim;
    const bool locked = Alive(sim, controls_.targeting.lockB);
    // The locked enemy is shown first, then the one the hero is after. A dead one leaves the name
    // empty.
    const int target = locked ? controls_.targeting.lockB : hero.zarnIntentB;
    view_.touch.Refresh({.pressed = router_.Holds(Cap::Attack),
                         .waiting = controls_.attack.atkWaiting,
                         .locked = locked,
                         .target = Alive(sim, target) ? NameOf(sim, target) : ""});
    if (TOUCHDBG()) {
        view_.overlay.ShowText(DbgText(router_, controls_, hero));
    }
}

}  // namespace Orvessa::Keepwright::Combat
