// Injuries, and how time heals them.
#pragma once

#include "server/hero/hero.hpp"

namespace Orvessa::Keepwright::Server {

/// Health rises from nothing to full in this time, and a knock-out lasts as long. The client
/// counts down by the same number.
inline constexpr double kHealingSeconds = 300.0;

struct HeroHealth {
    float share = 1.0f;
    int knockedOutSeconds = 0;
    int secondsToFull = 0;

    bool IsFull() const { return secondsToFull == 0; }
    bool IsKnockedOut() const { return knockedOutSeconds > 0; }
};

HeroHealth HealthOf(const Hero& hero);

/// Healing starts now, from this share of full health. Nothing left is a knock-out.
void Injure(Hero& hero, float healthShare);

}  // namespace Orvessa::Keepwright::Server
