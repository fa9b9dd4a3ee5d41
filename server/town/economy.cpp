/*
 * Moves goods from mines to the stock, hands loot to raiders and sells shields, boosts and
 * resources for gems. What waits in a mine may include a fraction, but only whole units leave it,
 * so the remainder stays for later. Each purchase makes Spend its last condition and changes the
 * town only afterwards, so a refused one takes no gems.
 */
#include "server/town/economy.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "data/economy.hpp"
#include "net/wire/message.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

TownBuilding* FindMine(Town& town, std::int64_t id) {
    TownBuilding* building = town.Find(id);
    return building && KindOf(town.realm, building->kind).IsMine() ? building : nullptr;
}

}  // namespace

Goods Collect(Town& town, std::int64_t id) {
    TownBuilding* mine = FindMine(town, id);
    if (!mine) {
        return {};
    }
    const auto product = KindOf(town.realm, mine->kind).Product();
    Goods waiting;
    waiting.*product = FloorToInt(mine->produce);
    const Goods collected = town.Grant(waiting);
    // Only what the stock took is subtracted. With 12.7 waiting and room for 10, Grant is offered
    // 12 and takes 10, and 2.7 stays in the mine.
    mine->produce -= collected.*product;
    return collected;
}

std::string_view WhyNotBoost(Town& town, std::int64_t id) {
    const TownBuilding* mine = FindMine(town, id);
    if (!mine || mine->level < 1) {
        // Also empty for what is no finished mine, so an empty answer does not promise that Boost
        // will succeed.
        return "";
    }
    const BuildingKind& kind = KindOf(town.realm, mine->kind);
    const auto product = kind.Product();
    if (town.stock.*product >= town.Capacity().*product) {
        return "Kho đã đầy, chưa cần tăng tốc. Kim Nguyên Bảo được giữ nguyên.";
    }
    if (FloorToInt(mine->produce) >= kind.holds.At(mine->level).*product) {
        return "Hãy thu hoạch trước: chỗ này đã đầy. Kim Nguyên Bảo được giữ nguyên.";
    }
    return "";
}

bool Boost(Town& town, std::int64_t id) {
    TownBuilding* mine = FindMine(town, id);
    // Spend must stay last: the checks before it stop the chain, so gems go only when the boost
    // will start. A running boost is refused, not lengthened.
    if (!mine || mine->level < 1 || mine->boostEnd > town.time || !WhyNotBoost(town, id).empty() ||
        !town.Spend({.gems = Data::GetBoostResourcesCost(mine->kind, mine->level)})) {
        return false;
    }
    mine->boostEnd = town.time.AddSeconds(TownRulesOf(town.realm).boostSeconds);
    return true;
}

Goods Plunder(Town& town, std::int64_t id, const Goods& loot) {
    Goods taken;
    if (TownBuilding* mine = FindMine(town, id)) {
        const auto product = KindOf(town.realm, mine->kind).Product();
        // Loot in other currencies is ignored, and a negative amount counts as 0. With 40.6
        // waiting, a loot of 100 takes 40.
        taken.*product = std::clamp(loot.*product, 0, FloorToInt(mine->produce));
        mine->produce -= taken.*product;
        return taken;
    }
    // Gems are not among these currencies, so a raid never takes them.
    for (const auto currency : kStoredGoods) {
        taken.*currency = std::clamp(loot.*currency, 0, town.stock.*currency);
    }
    town.stock = town.stock - taken;
    return taken;
}

bool BuyShield(Town& town, int pack) {
    if (!InRange(pack - 1, Data::kShieldPacks)) {
        return false;
    }
    const Data::ShieldPack& shield = Data::kShieldPacks[pack - 1];
    DateTime& cooldown = town.shieldCooldowns.at(pack - 1);
    if (cooldown > town.time || !town.Spend({.gems = shield.gems})) {
        return false;
    }
    const TimeSpan length{shield.hours * TimeSpan::kTicksPerHour};
    // A running shield is lengthened, and one that has lapsed starts from now. With 3 hours left,
    // a pack of 8 hours gives 11, while its cooldown is 8 hours from now.
    town.shieldEnd = std::max(town.shieldEnd, town.time) + length;
    cooldown = town.time + length;
    return true;
}

bool BuyResources(Town& town, Data::BuyResourcePack pack) {
    if (!Data::IsDefined(pack)) {
        return false;
    }
    const auto number = static_cast<std::size_t>(pack);
    // The pack's number holds both choices: the quotient picks the currency, the remainder the
    // share. If there were three shares, pack 4 would be elixir (4 / 3 = 1) with the second share
    // (4 % 3 = 1).
    const auto currency = kStoredGoods[number / Data::kFillPercents.size()];
    const int percent = Data::kFillPercents[number % Data::kFillPercents.size()];
    const Goods room = town.Capacity() - town.stock;
    Goods bought;
    bought.*currency = FloorToInt(room.*currency * (percent / 100.0));

    const int gems = Data::GetResourceGemCost(bought.gold, bought.elixir, bought.dark);
    // A price below one gem is refused, so nothing is handed out for free.
    if (gems < 1 || !town.Spend({.gems = gems})) {
        return false;
    }
    town.Grant(bought);
    return true;
}

}  // namespace Orvessa::Keepwright::Server
