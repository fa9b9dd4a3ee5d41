/*
 * Carries the attacker's hero into a battle and back out of it. Before the fight `HeroUnit` and
 * `HeroStartHealth` read him; afterwards `KeepInjuries` writes down his wounds and `RewardRaid`
 * pays for the stars. Each call loads or edits the stored hero by itself, so nothing is shared
 * between them.
 */
#include "server/hero/battles.hpp"

#include "core/numbers.hpp"
#include "server/hero/daily.hpp"
#include "server/hero/fighter.hpp"
#include "server/hero/health.hpp"
#include "server/hero/rewards.hpp"
#include "server/hero/rules.hpp"

namespace Orvessa::Keepwright::Server {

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
    // At least 1, because 0 would mean full health: a share of 0.004 of 200 is 0.8, which rounds
    // down to 0.
    return std::max(1, FloorToInt(health.share * static_cast<float>(UnitOf(hero).health)));
}

void KeepInjuries(Realm& realm, AccountId account, const Battle& battle) {
    const int index = battle.ZarnHeroIndex();
    if (index >= 0) {
        const Battle::Unit& figure = battle._units[index];
        // Kept as a share, not in points, since `HeroStartHealth` applies a share to whatever full
        // health he has by then.
        const float share = figure.health / static_cast<float>(figure.unit.health);
        EditHero(realm, account, [share](Hero& hero) { Injure(hero, share); });
    }
}

void RewardRaid(Realm& realm, AccountId account, int stars) {
    if (stars < 1) {
        return;
    }
    CountDeed(realm, account, Deed::RAID);
    EditHero(realm, account, [&](Hero& hero) {
        const HeroRules& rules = HeroRulesOf(realm);
        GrantReward(hero, {.xp = rules.raidXpPerStar * stars, .voHoc = stars});
        // Each drop is rolled on its own, so a raid may give several items or none.
        for (const Drop& drop : rules.raidDrops) {
            if (const std::optional<std::string> key = RollDrop(hero, drop)) {
                hero.Give(*key);
            }
        }
    });
}

}  // namespace Orvessa::Keepwright::Server
