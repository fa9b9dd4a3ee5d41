#include "server/hero/health.hpp"

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Server {

HeroHealth HealthOf(const Hero& hero) {
    if (!hero.wound) {
        return {};
    }
    const double since = (hero.realm.clock.Now() - hero.wound->time).TotalSeconds();
    const double share = hero.wound->healthShare + since / kHealingSeconds;
    if (share >= 1.0) {
        return {};
    }
    const int left = CeilToInt((1.0 - share) * kHealingSeconds);
    if (hero.wound->healthShare <= 0.0f) {
        return {.share = 0.0f, .knockedOutSeconds = left, .secondsToFull = left};
    }
    return {.share = static_cast<float>(share), .secondsToFull = left};
}

void Injure(Hero& hero, float healthShare) {
    hero.wound = Wound{.time = hero.realm.clock.Now(), .healthShare = Clamp01(healthShare)};
}

}  // namespace Orvessa::Keepwright::Server
