// The journal of all that changes hands: every transfer, fee and grant is a row, for a month.
#pragma once

#include "data/enumeration.hpp"
#include "data/market/currency.hpp"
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

/// From then on, it also notes what play brings to a hero.
void InstallJournal(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
