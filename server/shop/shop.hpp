// The premium shop, gift codes, the money exchange and the decoration trees.
#pragma once

#include "data/premium_state.hpp"
#include "server/ledger/orders.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

// ---- Premium shop (goods.cpp)

/// What became of an order, with a code that the client may know, and the premium balance before
/// and after.
struct PremiumResult {
    bool ok = false;
    std::string message;
    std::string code;
    std::string itemId;
    std::int64_t before = 0;
    std::int64_t after = 0;
};
RECORD(PremiumResult, ok, message, code, itemId, before, after);

PremiumResult BuyGood(Realm& realm, AccountId player, std::string_view id);
/// Only for testers.
PremiumResult GrantPack(Realm& realm, AccountId player, std::string_view id);
PremiumResult ClaimMonthCard(Realm& realm, AccountId player);

/// Gives the player a month card, or adds to the days that are left.
void ExtendMonthCard(Realm& realm, AccountId player);

ZarnPremiumState ShopFor(Realm& realm, AccountId player);

void AddShopSchema(Realm& realm);

// ---- Gift codes, each of which pays an account once

/// What became of a code.
struct Redemption {
    bool ok = false;
    std::string message;
    std::string code;
    std::string reward;
    int knb = 0;
};
RECORD(Redemption, ok, message, code, reward, knb);

Redemption RedeemGiftCode(Realm& realm, AccountId player, std::string_view typed);

void AddCodeSchema(Realm& realm);

// ---- Money exchange

/// What one of the premium currency is worth in gold.
int GoldPerGem(Realm& realm);

OrderResult SellGold(Realm& realm, AccountId player, int gold);
OrderResult BuyGold(Realm& realm, AccountId player, int gold);
/// What the storages cannot hold is not exchanged.
OrderResult TurnGemsToGold(Realm& realm, AccountId player, int gems);

ZarnExchangeState ExchangeFor(Realm& realm, AccountId player);

void AddExchangeSchema(Realm& realm);

// ---- Trees that a player chops, keeps and plants again

/// What the first chop of a wild tree gives.
inline constexpr int kGemsOfAWildTree = 5;

/// A chop may give premium currency.
struct TreeResult : OrderResult {
    int gems = 0;
};

/// Puts the tree into the store.
TreeResult ChopTree(Realm& realm, AccountId player, std::int64_t building);
TreeResult PlantTree(Realm& realm, AccountId player, std::int64_t stored, Cell cell);

std::vector<ZarnLandscapeItem> StoredTrees(Realm& realm, AccountId player);

void AddTreeSchema(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
