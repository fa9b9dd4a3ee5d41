/*
 * Pays a hero the silver, xp and drops of a kill inside one EditHero call, and lists the finds
 * with the silver first. The xp is given but not listed.
 */
#include "server/floors/spoils.hpp"

#include "server/hero/rewards.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::string_view kIron = "ITEM_TINH_THIET_";

TowerLoot Pocket(Hero& hero, const std::string& key) {
    // The waiting list is measured before and after Give: if it grew, the item waits, and kWaits
    // stands in place of the amount.
    const std::size_t waiting = hero.waiting.size();
    hero.Give(key);
    const bool waits = hero.waiting.size() > waiting;
    return {.type = key.starts_with(kIron) ? TowerCodes::IRON : TowerCodes::GEAR,
            .amount = waits ? TowerCodes::kWaits : 1,
            .item = key};
}

}  // namespace

std::vector<TowerLoot> GiveSpoils(Realm& realm, AccountId account, const Spoils& spoils) {
    std::vector<TowerLoot> loot = {{.type = TowerCodes::SILVER, .amount = spoils.silver}};
    EditHero(realm, account, [&](Hero& hero) {
        GrantReward(hero, {.silver = spoils.silver, .xp = spoils.xp});
        for (const Drop& drop : spoils.drops) {
            // Each try rolls anew, so three tries can yield three items.
            for (int i = 0; i < spoils.tries; ++i) {
                if (const std::optional<std::string> key = RollDrop(hero, drop)) {
                    loot.push_back(Pocket(hero, *key));
                }
            }
        }
    });
    return loot;
}

}  // namespace Orvessa::Keepwright::Server
