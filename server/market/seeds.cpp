/*
 * Registers three ready-made players under names, so that a test can start from a known state.
 * AddMarketSeeds ties each name to a function that plants a player, two of them on top of another
 * seed, and then edits the town, the hero or the clan table.
 */
#include "server/market/seeds.hpp"

#include <algorithm>

#include "server/accounts/seeds.hpp"
#include "server/clan/clans.hpp"
#include "server/hero/hero.hpp"
#include "server/market/rules.hpp"
#include "server/shop/month_card.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr struct {
    std::string_view key;
    int count = 0;
} kTradersGoods[] = {{"ITEM_DAO_BLUE", 1},     {"ITEM_HO_PHU", 3},       {"ITEM_TINH_THIET_1", 40},
                     {"ITEM_TINH_THIET_4", 8}, {"ITEM_TAY_LUYEN_1", 12}, {"ITEM_TAY_LUYEN_5", 12}};

void PlantTrader(Realm& realm) {
    realm.seeds.Plant("veteran");
    const AccountId player = PlantPlayer(realm);
    // Without the building MarketLevel is 0, so a test has to build one before this player can
    // list or buy.
    EditTown(realm, player, [](Town& town) {
        town.stock.gold = town.Capacity().gold / 2;  // room for what the exchange gives
        std::erase_if(town.buildings, [](const TownBuilding& building) {
            return building.kind == Data::BuildingID::cho;
        });
    });
    EditHero(realm, player, [](Hero& hero) {
        for (const auto& [key, count] : kTradersGoods) {
            // Give is called once per piece, which makes 76 calls for the whole table.
            for (int given = 0; given < count; ++given) {
                hero.Give(key);
            }
        }
    });
    ExtendMonthCard(realm, player);
}

void PlantClanMate(Realm& realm) {
    realm.seeds.Plant("clanwar");
    const ClanId clan = MembershipOf(realm, PlantPlayer(realm)).value().clan;
    // Moves the whole clan back, not just the player, because AreOldClanMates asks the hours of
    // both sides. Even a member who joined just now then reaches clanHours exactly, which is
    // enough.
    realm.db.Run("UPDATE clan_members SET joined = joined - ? WHERE clan = ?",
                 MarketRulesOf(realm).clanHours * TimeSpan::kTicksPerHour, clan);
}

void PlantShopper(Realm& realm) {
    constexpr int kGems = 5;
    constexpr int kWorkSeconds = 4 * 3600;
    EditTown(realm, PlantPlayer(realm), [](Town& town) {
        town.stock.gems = kGems;
        const auto mine =
            std::ranges::find(town.buildings, Data::BuildingID::goldmine, &TownBuilding::kind);
        // The end counts from the town's own time, 14400 seconds ahead. The planted town must have
        // a gold mine, since the search result is used directly.
        mine->work = Work{.end = town.time.AddSeconds(kWorkSeconds), .seconds = kWorkSeconds};
    });
}

}  // namespace

void AddMarketSeeds(Realm& realm) {
    realm.seeds.Add("trader", PlantTrader);
    realm.seeds.Add("clanmate", PlantClanMate);
    realm.seeds.Add("shopper", PlantShopper);
}

}  // namespace Orvessa::Keepwright::Server
