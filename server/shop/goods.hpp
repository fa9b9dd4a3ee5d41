// The premium shop's goods, and the month card.
#pragma once

#include "data/premium_state.hpp"
#include "server/frame/realm.hpp"
#include "server/ledger/orders.hpp"

namespace Orvessa::Keepwright::Server {

/// One that gives an item names it. The others are in `effects.cpp`.
struct PremiumGood {
    std::string id;
    std::string name;
    std::string desc;
    int price = 0;  ///< in premium currency, unless there is one in gold
    int gold = 0;
    int dailyLimit = 0;  ///< 0 is none
    std::string icon;
    std::string item;
    bool comingSoon = false;

    Money Price() const {
        return gold > 0 ? Money{Currency::vang, gold} : Money{Currency::knb, price};
    }
};
RECORD(PremiumGood, id, name, desc, price, gold, dailyLimit, icon, item, comingSoon);

struct MonthCard {
    int days = 0;
    int dailyKnb = 0;
};
RECORD(MonthCard, days, dailyKnb);

/// server/tables/premium.json.
struct PremiumRules {
    std::vector<PremiumGood> goods;
    std::vector<ZarnPremiumPack> packs;
    MonthCard monthCard;
};
RECORD(PremiumRules, goods, packs, monthCard);

const PremiumRules& PremiumRulesOf(Realm& realm);

/// With a code that the client may know, and the premium balance around the order.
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

ZarnPremiumState ShopFor(Realm& realm, AccountId player);

void AddShopSchema(Realm& realm);

/// Begun days count; 0 without a card.
int MonthCardDays(Realm& realm, AccountId player);
/// Once a day while the card lasts.
bool CanClaimMonthCard(Realm& realm, AccountId player);
void NoteMonthCardClaim(Realm& realm, AccountId player);
/// Adds to the days that are left.
void ExtendMonthCard(Realm& realm, AccountId player);

void AddMonthCardSchema(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
