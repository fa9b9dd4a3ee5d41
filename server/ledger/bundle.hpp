// Several things at once that one player hands to another.
#pragma once

#include "server/ledger/holds.hpp"

namespace Orvessa::Keepwright::Server {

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
void ReleaseBundle(Realm& realm, const std::vector<HoldId>& holds, AccountId to, Cause cause,
                   int feePercent);

/// "Đao Lam Ngọc, 10 Bạc".
std::string Written(Realm& realm, const Bundle& bundle);

}  // namespace Orvessa::Keepwright::Server
