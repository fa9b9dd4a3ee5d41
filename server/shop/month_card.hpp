// A card that pays a little premium currency every day.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// Begun days count; 0 without a card.
int MonthCardDays(Realm& realm, AccountId player);
/// Once a day while the card lasts.
bool CanClaimMonthCard(Realm& realm, AccountId player);
void NoteMonthCardClaim(Realm& realm, AccountId player);
/// Adds to the days that are left.
void ExtendMonthCard(Realm& realm, AccountId player);

void AddMonthCardSchema(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
