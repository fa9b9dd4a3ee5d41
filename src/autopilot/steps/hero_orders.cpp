/*
 * Sends the hero's orders as raw commands, past the HUD's controls, and waits for no answer to
 * them.
 */
#include "autopilot/steps/hero_orders.hpp"

#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/hud.hpp"
#include "combat/controls/picking.hpp"

namespace Orvessa::Keepwright {

using Combat::TestPort::RawCmd;

Wait UntilHeroObeys() {
    return UntilOrAfter(Driver::Patience(2),
                        [] { return Probe::HeroU() != nullptr && Probe::HeroU()->zarnInit; });
}

void SetManual(bool manual) {
    // The mode travels in `slot`: 1 for manual, 0 for the hero's own judgement.
    RawCmd({.type = Data::ZarnCmdType::kControlMode, .slot = manual ? 1 : 0});
}

void SetAutoCasts(bool on) {
    for (int slot = 0; slot < Sim::kHeroSlots; ++slot) {
        RawCmd({.type = Data::ZarnCmdType::kAutoCast, .slot = slot, .b = on ? 1 : 0});
    }
}

void Steer(Vec2 direction) {
    constexpr float kThousandths = 1000;
    // The length is dropped and the way sent in whole thousandths: (3, 4) becomes dx 600, dy 800.
    const Vec2 way = Normalized(direction);
    RawCmd({.type = Data::ZarnCmdType::kSteer,
            .dx = RoundToInt(kThousandths * way.x),
            .dy = RoundToInt(kThousandths * way.y)});
}

void SteerOnScreen(Vec2 direction) {
    Steer(Combat::ScreenDirToBattle(direction));
}

}  // namespace Orvessa::Keepwright
