#include "combat/controls/hero_controls.hpp"

namespace Orvessa::Keepwright::Combat {

HeroControls::HeroControls(HeroLink outside) : link(std::move(outside)) {
    casts.sent.Connect([this](const auto& cast, int seq) { arbiter.MobOnSend(cast, seq); });
    casts.dropped.Connect(
        [this](const auto& cast, int reason) { buffer.MobOnCastReject(cast, reason); });
    moves.sent.Connect([this](int seq, int sector) { arbiter.MobMoveSent(seq, sector); });
}

void HeroControls::Attach(std::shared_ptr<Battle> battle) {
    link.sim = std::move(battle);
    link.message = {};
    link.record = {};
    casts.Reset();
    buffer.Reset();
    moves.Reset();
    mode.Reset();
    targeting.Reset();
    aim.EndAim();
    aim.cancels = 0;
    attack.Reset();
    arbiter.Reset();
}

void HeroControls::ToggleMode(const Sim::Unit& hero) {
    if (!link.isTouch || !mode.MobToggle(hero)) {
        moves.ToggleMode(hero);
    }
}

void HeroControls::Steer(const Sim::Unit& hero, Vec2 move) {
    moves.ReconcileMove(hero, move, aim.aimSlot);
    moves.Predict(hero, move,
                  arbiter.HoldsMovement() || link.motion().Sk24MoveLocked || casts.HoldsMovement());
    if (link.isTouch) {
        arbiter.MobMove(hero, move);
    } else {
        moves.Steer(hero, move);
    }
}

}  // namespace Orvessa::Keepwright::Combat
