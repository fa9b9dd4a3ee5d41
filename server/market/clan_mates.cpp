/*
 * Decides which players count as old clan mates and what follows for the market fee.
 * AreOldClanMates holds the rule, and FeePercentBetween builds on it.
 */
#include "server/market/clan_mates.hpp"

#include <fmt/format.h>

#include "server/clan/clans.hpp"
#include "server/market/rules.hpp"

namespace Orvessa::Keepwright::Server {

// Both must have served the hours: with 72 needed, 100 and 71 do not qualify. A player is not
// their own mate.
bool AreOldClanMates(Realm& realm, AccountId one, AccountId other) {
    const std::optional<Membership> clan = MembershipOf(realm, one);
    const std::optional<Membership> otherClan = MembershipOf(realm, other);
    const int needed = MarketRulesOf(realm).clanHours;
    return one != other && clan && otherClan && clan->clan == otherClan->clan &&
           HoursInClan(realm, one) >= needed && HoursInClan(realm, other) >= needed;
}

int FeePercentBetween(Realm& realm, AccountId one, AccountId other) {
    return AreOldClanMates(realm, one, other) ? 0 : MarketRulesOf(realm).feePercent;
}

// Empty without a clan as well. With 30 of 72 hours served, the text shows 30/72.
std::string ClanRuleFor(Realm& realm, AccountId player) {
    const int needed = MarketRulesOf(realm).clanHours;
    const int hours = HoursInClan(realm, player);
    return !MembershipOf(realm, player) || hours >= needed
               ? ""
               : fmt::format("Bạn ở bang {}/{} giờ: chưa tặng đồ và chưa được miễn phí.", hours,
                             needed);
}

}  // namespace Orvessa::Keepwright::Server
