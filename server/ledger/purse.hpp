// A player's money. Whoever changes it here leaves a line in the journal.
#pragma once

#include "server/ledger/journal.hpp"

namespace Orvessa::Keepwright::Server {

/// No purse holds more of a currency; its screens count with 32 bits.
inline constexpr std::int64_t kFullestPurse = 2'000'000'000;

std::int64_t BalanceOf(Realm& realm, AccountId account, Currency currency);
/// How much more the purse, or for gold the town's storages, can hold.
std::int64_t RoomFor(Realm& realm, AccountId account, Currency currency);

/// Takes all of a positive amount, or nothing.
[[nodiscard]] bool Take(Realm& realm, AccountId account, const Money& money, Cause cause,
                        Place to = kOutside);

/// What finds no room waits, and comes in later.
void Give(Realm& realm, AccountId account, const Money& money, Cause cause, Place from = kOutside);

}  // namespace Orvessa::Keepwright::Server
