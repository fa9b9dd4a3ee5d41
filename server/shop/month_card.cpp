/*
 * Keeps one row per account with the end of its month card and the day of the last claim. An
 * expired row stays in the table but is treated as no card, and the next purchase revives it.
 */
#include "server/shop/month_card.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "server/hero/daily.hpp"
#include "server/shop/goods.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

std::optional<Row> CardOf(Realm& realm, AccountId player) {
    return realm.db.FirstRow("SELECT * FROM month_cards WHERE account = ? AND until > ?", player,
                             realm.clock.Now());
}

}  // namespace

int MonthCardDays(Realm& realm, AccountId player) {
    const auto card = CardOf(realm, player);
    // Rounds up: with 1.25 days left the answer is 2.
    return card ? CeilToInt((card->Time("until") - realm.clock.Now()).TotalDays()) : 0;
}

bool CanClaimMonthCard(Realm& realm, AccountId player) {
    const auto card = CardOf(realm, player);
    return card && card->Text("claimed") != Today(realm);
}

// Does not check the card itself, so `CanClaimMonthCard` has to be asked first.
void NoteMonthCardClaim(Realm& realm, AccountId player) {
    realm.db.Run("UPDATE month_cards SET claimed = ? WHERE account = ?", Today(realm), player);
}

void ExtendMonthCard(Realm& realm, AccountId player) {
    const auto card = CardOf(realm, player);
    // The day of the purchase is the first of its days.
    const DateTime from = card ? card->Time("until") : StartOfToday(realm);
    const TimeSpan length{PremiumRulesOf(realm).monthCard.days * TimeSpan::kTicksPerDay};
    // With `days` at 30, a first card bought at 15:00 ends 30 days after today's start, and 29.4
    // days show as 30. On conflict `claimed` is kept, so renewing does not allow a second claim
    // that day.
    realm.db.Run(R"(INSERT INTO month_cards VALUES (?1, ?2, '')
                    ON CONFLICT DO UPDATE SET until = ?2)",
                 player, from + length);
}

void AddMonthCardSchema(Realm& realm) {
    realm.schema.Add("month_cards", {R"(CREATE TABLE month_cards (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        until INTEGER NOT NULL,
        claimed TEXT NOT NULL  -- the day of the last reward
    ))"});
}

}  // namespace Orvessa::Keepwright::Server
