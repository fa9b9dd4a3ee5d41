/*
 * Sells shield time and resources to a town for gems. Both rules check the request first, pay
 * through Town::Spend, and change the town further only once that has succeeded, so a refusal
 * leaves it as it was.
 */
#include "server/town/store.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "data/economy.hpp"
#include "net/wire/message.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {

bool BuyShield(Town& town, int pack) {
    const std::vector<ShieldPack>& packs = TownRulesOf(town.realm).shields;
    if (pack < 1 || pack > std::ssize(packs)) {
        return false;
    }
    const ShieldPack& shield = packs[pack - 1];
    DateTime& cooldown = town.shieldCooldowns.at(pack - 1);
    if (cooldown > town.time || !town.Spend({.gems = shield.gems})) {
        return false;
    }
    const TimeSpan length{shield.hours * TimeSpan::kTicksPerHour};
    // Time left on a running shield is kept: with 2 hours left, a pack of 24 gives 26, while the
    // pack itself cools down for 24 hours from now.
    town.shieldEnd = std::max(town.shieldEnd, town.time) + length;
    cooldown = town.time + length;
    return true;
}

bool BuyResources(Town& town, Data::BuyResourcePack pack) {
    // The packs are numbered through these sizes for each currency in turn.
    constexpr double kShares[] = {0.1, 0.5, 1.0};
    if (!Data::IsDefined(pack)) {
        return false;
    }
    const auto number = static_cast<std::size_t>(pack);
    // With three shares to a currency, number 4 means currency 4 / 3 = 1 and share 4 % 3 = 1,
    // which is half of the free room.
    const auto currency = kStoredGoods[number / std::size(kShares)];
    const Goods room = town.Capacity() - town.stock;
    Goods bought;
    bought.*currency = FloorToInt(room.*currency * kShares[number % std::size(kShares)]);

    const int gems = Data::GetResourceGemCost(bought.gold, bought.elixir, bought.dark);
    if (gems < 1 || !town.Spend({.gems = gems})) {
        return false;
    }
    town.Grant(bought);
    return true;
}

}  // namespace Orvessa::Keepwright::Server
