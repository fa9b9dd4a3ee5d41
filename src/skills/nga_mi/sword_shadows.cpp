// Three swords of light fly from the hero into the target.
#include "skills/nga_mi/cells.hpp"
#include "skills/nga_mi/effects.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr float kFlight = 0.22f;
// These are landing times: kFlight is added so that the first sword sets off at 0.2 and lands at
// 0.42. A new kFlight moves the landing and leaves the departure at 0.2.
constexpr Series kHits{.from = 0.2f + kFlight, .every = 0.14f, .count = 3};

void Fly(Seq& fx) {
    for (int sword = 0; sword < kHits.count; ++sword) {
        const float flown = 1 + (fx.t - kHits.from - kHits.every * sword) / kFlight;
        // The strict bounds hide a sword before it leaves and from the moment its hit is due.
        // Flights overlap, since a sword leaves every 0.14 seconds and flies for 0.22.
        if (flown > 0 && flown < 1) {
            fx.Bill(NK_SWORDS, {.at = Lerp(fx.aim.from + kUp * 1.1f, fx.aim.g + kUp * 0.7f, flown),
                                .life = kThisFrame,
                                .size = 0.32f,
                                .color = kWhite.WithAlpha(0.85f),
                                .rot = ScreenAng(fx.aim.dir) + 180});
        }
    }
}

void Hit(Seq& fx, bool isLast) {
    fx.Bill(NK_HIT, {.at = fx.aim.g + kUp * 0.6f,
                     .life = 0.3f,
                     .size = {0.2f, 0.4f},
                     .color = kWhite.WithAlpha(0.85f),
                     .fin = 0.03f});
    if (isLast) {
        fx.Bill(NK_LOTUS, {.at = Gd(fx.aim.g, 0.3f),
                           .life = 0.8f,
                           .size = {0.12f, 0.28f},
                           .color = kWhite.WithAlpha(0.6f),
                           .fin = 0.15f});
    }
    fx.Impact(THUY, MEDIUM, fx.aim.g, 0.4f, "NM837");
}

}  // namespace

bool NmKiemAnh(Seq& fx) {
    fx.BiasAt(fx.aim.Along(0.5f));
    if (fx.First()) {
        fx.Sound("nm_sword_phantom",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.9f, .at = fx.aim.from});
    }
    Fly(fx);
    // Fly and Due read the same series, so each burst meets its sword; index 2 is the last and
    // adds the lotus.
    for (const int hit : fx.Due(kHits)) {
        Hit(fx, hit == kHits.count - 1);
    }
    return fx.t < 1.4f;
}

}  // namespace Orvessa::Keepwright::Skills
