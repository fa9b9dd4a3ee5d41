// Goods that belong to a deal: taken from one player, not yet with another.
#pragma once

#include "server/ledger/purse.hpp"

namespace Orvessa::Keepwright::Server {

/// The number of a hold, never used again. A topic's row that names it with ON DELETE CASCADE ends
/// with it. The hold of a deleted account goes with the account.
using HoldId = std::int64_t;

/// One item, or money.
struct Held {
    AccountId owner = 0;
    std::optional<OwnedItem> item;
    Money money;
};

/// An item that its owner could hand over now; null for one that is worn, that the bag lacks, or
/// that may not change hands.
const OwnedItem* FindMovable(Hero& hero, std::int64_t itemId);

// Nothing, when the player lacks it.
std::optional<HoldId> HoldItem(Realm& realm, AccountId owner, std::int64_t itemId, Cause cause);
/// Holds one item, also when it lies in a pile.
std::optional<HoldId> HoldOne(Realm& realm, AccountId owner, std::int64_t itemId, Cause cause);
std::optional<HoldId> HoldMoney(Realm& realm, AccountId owner, const Money& money, Cause cause);

/// Why the player cannot hand over that much, for him to read; empty when he can.
std::string ShortageOf(Realm& realm, AccountId owner, const Money& money);

/// Throws for an unknown hold.
Held HeldIn(Realm& realm, HoldId hold);

/// Ends the hold. Of money, `fee` leaves the game. Gives a receipt for an item.
std::optional<Receipt> Release(Realm& realm, HoldId hold, AccountId to, Cause cause,
                               std::int64_t fee = 0);
/// Ends it, and gives everything back.
std::optional<Receipt> Return(Realm& realm, HoldId hold, Cause cause);

/// Holds money for which its owner's purse has no room. It comes in once there is some.
void KeepWaiting(Realm& realm, AccountId owner, const Money& money, Cause cause, Place from);

void InstallHolds(Realm& realm);

// ---- Several things at once

/// What one player hands to another.
struct Bundle {
    std::vector<OwnedItem> items;  ///< as they were when they were chosen
    std::int64_t knb = 0;
    std::int64_t bac = 0;

    bool IsEmpty() const { return items.empty() && knb == 0 && bac == 0; }
    bool operator==(const Bundle&) const = default;
};
RECORD(Bundle, items, knb, bac);

inline constexpr std::size_t kBiggestBundle = 6;

/// Nothing when an item is not the player's, worn, named twice or may not change hands, when there
/// are too many, and when an amount is none. Whether he has the money, `ShortageOf` tells.
std::optional<Bundle> PackBundle(Realm& realm, AccountId owner,
                                 const std::vector<std::int64_t>& itemIds,
                                 std::optional<std::int64_t> knb, std::optional<std::int64_t> bac);

/// The first of its sums that the player cannot hand over, as for a single one.
std::string ShortageOf(Realm& realm, AccountId owner, const Bundle& bundle);

/// Whether the player still has all of it, unchanged.
bool StillHas(Realm& realm, AccountId owner, const Bundle& bundle);
bool StillHas(Realm& realm, AccountId owner, const OwnedItem& item);

/// Takes it from its owner, who must still have it.
std::vector<HoldId> HoldBundle(Realm& realm, AccountId owner, const Bundle& bundle, Cause cause);
/// Gives it to somebody. The money is less by the fee.
std::vector<Receipt> ReleaseBundle(Realm& realm, const std::vector<HoldId>& holds, AccountId to,
                                   Cause cause, int feePercent);

/// "Đao Lam Ngọc, 10 Bạc".
std::string Written(Realm& realm, const Bundle& bundle);

}  // namespace Orvessa::Keepwright::Server
