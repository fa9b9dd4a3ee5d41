// What enters and leaves the game through one player, and the journal of all that changes hands:
// every transfer, fee and grant is a row, for a month.
#pragma once

#include "data/enumeration.hpp"
#include "data/market_state.hpp"
#include "server/hero/hero.hpp"

namespace Orvessa::Keepwright::Server {

/// Why something moved. The journal keeps the names.
ENUMERATION(Cause, listing, sale, withdrawal, request, refresh, fee, trade, gift, ad, offer, refund,
            forge, shop, code, exchange, tree, bots, play, guild, card);

struct Money {
    Currency currency = Currency::bac;
    std::int64_t amount = 0;
};

/// Where goods are: an account, the hold of that number with a minus, or 0 for outside the game.
using Place = std::int64_t;
inline constexpr Place kOutside = 0;

void NoteMoney(Realm& realm, Cause cause, Place from, Place to, const Money& money);
void NoteItem(Realm& realm, Cause cause, Place from, Place to, const OwnedItem& item);

/// Makes the journal, which from then on also notes what play brings to a hero.
void InstallJournal(Realm& realm);

std::int64_t BalanceOf(Realm& realm, AccountId account, Currency currency);
/// The part of the balance that may go to another player: all but the ingots that were a present of
/// the game.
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
Receipt GiveNew(Realm& realm, AccountId account, std::string_view itemKey, Cause cause);

}  // namespace Orvessa::Keepwright::Server
