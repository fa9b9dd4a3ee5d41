/*
 * Works out a hero's health from the moment and depth of his last wound, and carries it into and
 * out of battles. Nothing ticks: `Injure` stores a share and a time, and `HealthOf` computes the
 * healing on each reading.
 */
#include "server/hero/health.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "data/economy.hpp"
#include "server/hero/daily.hpp"
#include "server/hero/fighter.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/rewards.hpp"

namespace Orvessa::Keepwright::Server {

HeroHealth HealthOf(const Hero& hero) {
    if (!hero.wound) {
        return {};
    }
    const double since = (hero.realm.clock.Now() - hero.wound->time).TotalSeconds();
    // Healing is linear. If a full recovery took 1000 seconds, a wound at 0.5 would stand at 0.75
    // after 250 seconds, with 250 to go.
    const double share = hero.wound->healthShare + since / Data::kHealingSeconds;
    if (share >= 1.0) {
        return {};
    }
    const int left = CeilToInt((1.0 - share) * Data::kHealingSeconds);
    // Tests the share at the time of the wound, not the present one: a hero struck down to nothing
    // stays out until he is fully healed.
    if (hero.wound->healthShare <= 0.0f) {
        return {.share = 0.0f, .knockedOutSeconds = left, .secondsToFull = left};
    }
    return {.share = static_cast<float>(share), .secondsToFull = left};
}

void Injure(Hero& hero, float healthShare) {
    // Replaces any earlier wound and restarts the clock. Values outside 0 to 1 are clamped.
    hero.wound = Wound{.time = hero.realm.clock.Now(), .healthShare = Clamp01(healthShare)};
}

std::optional<Data::Unit> HeroUnit(Realm& realm, AccountId account) {
    const Hero hero = LoadHero(realm, account);
    return hero.HasSect() ? std::optional(UnitOf(hero)) : std::nullopt;
}

int HeroStartHealth(Realm& realm, AccountId account) {
    const Hero hero = LoadHero(realm, account);
    const HeroHealth health = HealthOf(hero);
    if (health.IsKnockedOut()) {
        return kHeroKnockedOut;
    }
    if (health.IsFull() || !hero.HasSect()) {
        return 0;
    }
    // At least 1, since 0 would be read as full health: a share of 0.002 of 400 rounds down to 0.
    return std::max(1, FloorToInt(health.share * static_cast<float>(UnitOf(hero).health)));
}

void KeepInjuries(Realm& realm, AccountId account, const Battle& battle) {
    const int index = battle.ZarnHeroIndex();
    if (index >= 0) {
        const Battle::Unit& figure = battle._units[index];
        const float share = figure.health / static_cast<float>(figure.unit.health);
        EditHero(realm, account, [share](Hero& hero) { Injure(hero, share); });
    }
}

std::vector<Receipt> RewardRaid(Realm& realm, AccountId account, int stars) {
    std::vector<Receipt> found;
    // A raid without stars does not count for the daily quest either.
    if (stars < 1) {
        return found;
    }
    CountDeed(realm, account, Deed::RAID);
    EditHero(realm, account, [&](Hero& hero) {
        const HeroRules& rules = HeroRulesOf(realm);
        GrantReward(hero, {.xp = rules.raidXpPerStar * stars, .voHoc = stars});
        // Each drop is rolled once, however many stars were won.
        for (const Drop& drop : rules.raidDrops) {
            if (const std::optional<std::string> key = RollDrop(hero, drop)) {
                found.push_back(hero.Give(*key));
            }
        }
    });
    return found;
}

}  // namespace Orvessa::Keepwright::Server
