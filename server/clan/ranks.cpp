/*
 * Lets higher ranks of a clan kick, promote and demote those below them. RouteRankRequests binds
 * each request to a handler from ActingBy, which runs one rule, answers the officer and, on
 * success, notifies the member. The rules share RankUnder, which reads both memberships afresh and
 * gives no rank when the officer may not act.
 */
#include "data/constants.hpp"
#include "net/wire/clan.hpp"
#include "server/accounts/account.hpp"
#include "server/clan/clans.hpp"
#include "server/clan/handlers.hpp"
#include "server/clan/wars.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::ClanRank;

constexpr ClanRank kLadder[] = {ClanRank::member, ClanRank::elder, ClanRank::coleader,
                                ClanRank::leader};

// Counts from member at 0 to leader at 3; both the comparison of ranks and the steps up and down
// rest on this order.
std::ptrdiff_t RungOf(ClanRank rank) {
    return std::ranges::find(kLadder, rank) - kLadder;
}

/// The member's rank, if the officer has the right and stands above that member in the same clan.
std::optional<ClanRank> RankUnder(Realm& realm, AccountId officer, AccountId member,
                                  std::span<const int> ranksWithTheRight) {
    const std::optional<Membership> above = MembershipOf(realm, officer);
    const std::optional<Membership> below = MembershipOf(realm, member);
    // Equal rungs fail, so an elder cannot act on an elder, nor anyone on himself.
    const bool commands = above && below && above->clan == below->clan &&
                          above->IsAmong(ranksWithTheRight) &&
                          RungOf(above->rank) > RungOf(below->rank);
    return commands ? std::optional(below->rank) : std::nullopt;
}

bool Kick(Realm& realm, AccountId officer, AccountId member) {
    // A post in a war protects a member from being kicked.
    if (!RankUnder(realm, officer, member, Data::clanRanksWithKickMembersPermission) ||
        WarPostOf(realm, member)) {
        return false;
    }
    RemoveMember(realm, member);
    return true;
}

bool Promote(Realm& realm, AccountId officer, AccountId member) {
    const auto rank =
        RankUnder(realm, officer, member, Data::clanRanksWithPromoteMembersPermission);
    if (!rank) {
        return false;
    }
    // RankUnder leaves the member at rung 2 or lower, so the next rung exists.
    const ClanRank higher = kLadder[RungOf(*rank) + 1];
    SetRank(realm, member, higher);
    // The officer was the leader in this case and hands the post over.
    if (higher == ClanRank::leader) {
        SetRank(realm, officer, ClanRank::coleader);
    }
    return true;
}

bool Demote(Realm& realm, AccountId officer, AccountId member) {
    const auto rank =
        RankUnder(realm, officer, member, Data::clanRanksWithPromoteMembersPermission);
    // Rung 0 has nothing below it, and the next line would reach before the array.
    if (!rank || rank == ClanRank::member) {
        return false;
    }
    SetRank(realm, member, kLadder[RungOf(*rank) - 1]);
    return true;
}

Router::Handler ActingBy(bool (*rule)(Realm&, AccountId officer, AccountId member)) {
    return [rule](Request& request) {
        const AccountId member = request.packet.ReadLong();
        const bool done = rule(request.realm, request.account, member);
        request.Answer(MemberAnswer{.member = member, .response = done ? 1 : 0});
        // A refused deed is told to the officer alone.
        if (done) {
            const MemberAnswer notice{.member = member,
                                      .response = MemberAnswer::kHappenedToYou,
                                      .officer = NameOf(request.realm, request.account)};
            request.realm.peers.Push(member, MakeMessage(request.id, notice));
        }
    };
}

}  // namespace

void RouteRankRequests(Router& router) {
    router.On(RequestsID::KICKMEMBER, ActingBy(Kick));
    router.On(RequestsID::PROMOTEMEMBER, ActingBy(Promote));
    router.On(RequestsID::DEMOTEMEMBER, ActingBy(Demote));
}

}  // namespace Orvessa::Keepwright::Server
