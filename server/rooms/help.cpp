/*
 * Turns the percents and seconds of a skill into shares and tick counters, which `Pass` counts
 * down once a tick. `Begin` touches only the effects that the skill has, so those of different
 * skills run side by side.
 */
#include "server/rooms/help.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr float kPercent = 100.0f;
constexpr float kUsualRevival = 40.0f;

int TicksOf(float seconds) {
    return CeilToInt(seconds / ZarnMpCore::DT);
}

}  // namespace

void Help::Pass() {
    for (int* ticks : {&shieldTicks, &strengthTicks, &revivalTicks, &reflectionTicks}) {
        *ticks = std::max(*ticks - 1, 0);
    }
    // The shares must go with their ticks, because `Take`, `Strength` and `Quickened` read them
    // without asking for the time left.
    if (shieldTicks == 0) {
        shield = 0.0f;
    }
    if (strengthTicks == 0) {
        strength = haste = 0.0f;
    }
}

void Help::Begin(const Data::ZarnHeroSlot& skill) {
    if (skill.shieldPct > 0.0f) {
        shield = skill.shieldPct / kPercent;
        shieldTicks = TicksOf(skill.shieldSec);
    }
    if (skill.buffSec > 0.0f) {
        strength = skill.buffPct / kPercent;
        haste = skill.hastePct / kPercent;
        strengthTicks = TicksOf(skill.buffSec);
    }
    if (skill.reviveSec > 0.0f) {
        revival = (skill.revivePct > 0.0f ? skill.revivePct : kUsualRevival) / kPercent;
        revivalTicks = TicksOf(skill.reviveSec);
    }
    reflectionTicks = std::max(reflectionTicks, TicksOf(skill.alahanSec));
}

float Help::ShareFelt() const {
    return Reflects() ? 1.0f - kReflected : 1.0f;
}

int Help::Quickened(int ticks) const {
    return RoundToInt(static_cast<float>(ticks) / (1.0f + haste));
}

// With 250 of 1000 health and a shield of 0.2, a blow of 500 loses 200 to the shield. The
// remaining 300 would kill, so a revival of 0.4 returns 250 - 400 = -150, and subtracting that
// leaves 400 health.
float Help::Take(float damage, float health, float whole) {
    const float held = std::min(damage, shield * whole);
    shield -= held / whole;
    damage -= held;
    if (damage >= health && revivalTicks > 0) {
        revivalTicks = 0;
        return health - revival * whole;
    }
    return damage;
}

}  // namespace Orvessa::Keepwright::Server
