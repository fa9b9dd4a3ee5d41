// What enters and leaves the game through one player. Each change leaves a line in the journal.
#pragma once

#include "server/ledger/journal.hpp"

namespace Orvessa::Keepwright::Server {

std::int64_t BalanceOf(Realm& realm, AccountId account, Currency currency);
/// Of that, what may go to another player: all but the ingots that were a present of the game.
std::int64_t TradableOf(Realm& realm, AccountId account, Currency currency);
/// How much more the purse, or for gold the town's storages, can hold.
std::int64_t RoomFor(Realm& realm, AccountId account, Currency currency);

/// Takes all of a positive amount, or nothing. What leaves the game uses up given ingots first, and
/// what stays in it is tradable.
[[nodiscard]] bool Take(Realm& realm, AccountId account, const Money& money, Cause cause,
                        Place to = kOutside);

/// What finds no room waits, and comes in later.
void Give(Realm& realm, AccountId account, const Money& money, Cause cause, Place from = kOutside);

/// Uses up that many of a kind, or nothing when there are fewer.
[[nodiscard]] bool UseUp(Realm& realm, AccountId account, std::string_view itemKey, int count,
                         Cause cause);
/// Gives the id under which the new item lies.
std::int64_t GiveNew(Realm& realm, AccountId account, std::string_view itemKey, Cause cause);

}  // namespace Orvessa::Keepwright::Server
