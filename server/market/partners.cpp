/*
 * Answers who is present to deal with and which clan mates have been together long enough for the
 * benefits. AreOldClanMates makes that decision for two players and FeePercentBetween turns it
 * into a fee, while ClanRuleFor explains to a single player how many hours are still to go. All
 * three read the same clanHours, so a change in the table moves them together.
 */
#include "server/market/partners.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "server/clan/clans.hpp"
#include "server/market/rules.hpp"

namespace Orvessa::Keepwright::Server {

std::vector<AccountId> PlayersThere(Realm& realm) {
    std::vector<AccountId> accounts;
    const auto add = [&](AccountId account) {
        // Skips peers without an account, and keeps an account that turns up twice at its first
        // place.
        if (account != 0 && std::ranges::count(accounts, account) == 0) {
            accounts.push_back(account);
        }
    };
    for (const auto& [id, peer] : realm.peers.All()) {
        add(peer.signIn.account);
    }
    std::ranges::for_each(realm.State<Company>().bots, add);
    return accounts;
}

bool AreOldClanMates(Realm& realm, AccountId one, AccountId other) {
    const int needed = MarketRulesOf(realm).clanHours;
    // Both must have served the time: with clanHours at 24, members of 30 and 10 hours do not
    // qualify, but 30 and 24 do.
    return AreClanMates(realm, one, other) && HoursInClan(realm, one) >= needed &&
           HoursInClan(realm, other) >= needed;
}

int FeePercentBetween(Realm& realm, AccountId one, AccountId other) {
    return AreOldClanMates(realm, one, other) ? 0 : MarketRulesOf(realm).feePercent;
}

std::string ClanRuleFor(Realm& realm, AccountId player) {
    const int needed = MarketRulesOf(realm).clanHours;
    const int hours = HoursInClan(realm, player);
    // A player without a clan also gets the empty text, so an empty result does not prove that
    // gifts are allowed.
    return !MembershipOf(realm, player) || hours >= needed
               ? ""
               : fmt::format("Bạn ở bang {}/{} giờ: chưa tặng đồ và chưa được miễn phí.", hours,
                             needed);
}

}  // namespace Orvessa::Keepwright::Server
