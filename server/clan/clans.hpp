// The clans and who is in them, as the other topics see them.
#pragma once

#include <optional>
#include <span>

#include "core/lookup.hpp"
#include "data/clan.hpp"
#include "data/record.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

using ClanId = std::int64_t;

struct Membership {
    ClanId clan = 0;
    Data::ClanRank rank = Data::ClanRank::member;

    /// `ranks` is one of the lists `Data::clanRanksWith...Permission`.
    bool IsAmong(std::span<const int> ranks) const {
        return Includes(ranks, static_cast<int>(rank));
    }
};

/// Found at `realm.State<ClanEvents>()`.
struct ClanEvents {
    /// The member is still there.
    Listeners<Realm&, AccountId> leaving;
    /// The last member has left, and the clan is about to be deleted.
    Listeners<Realm&, ClanId> disbanding;
    /// The player has asked to join this clan, and is in one now.
    Listeners<Realm&, ClanId, AccountId> withdrawn;
};

std::optional<Membership> MembershipOf(Realm& realm, AccountId account);
bool AreClanMates(Realm& realm, AccountId one, AccountId other);
/// Only for a member of one of these ranks.
std::optional<ClanId> ClanLedBy(Realm& realm, AccountId account, std::span<const int> ranks);
// Since the player joined the present clan; nothing without one.
TimeSpan TimeInClan(Realm& realm, AccountId account);
int HoursInClan(Realm& realm, AccountId account);
/// Plain text; empty for an unknown clan.
std::string NameOfClan(Realm& realm, ClanId clan);
/// The highest ranks first, and within a rank the longest serving.
std::vector<AccountId> MembersOf(Realm& realm, ClanId clan);

/// Neither the name nor the settings are checked. `settings.name` is plain text.
ClanId FoundClan(Realm& realm, AccountId leader, const Data::Clan& settings);
void StoreSettings(Realm& realm, ClanId clan, const Data::Clan& settings);
/// Nothing is checked. Starts the wait before the next clan, and withdraws the join requests.
void AddMember(Realm& realm, ClanId clan, AccountId account, Data::ClanRank rank);
/// A leader is followed by the first of `MembersOf`; the last member takes the clan along.
void RemoveMember(Realm& realm, AccountId account);
void SetRank(Realm& realm, AccountId account, Data::ClanRank rank);

/// Until when the player may not join or found a clan.
DateTime NextJoinTime(Realm& realm, AccountId account);

void AddClanSchema(Realm& realm);

/// server/tables/clan.json. The fee for founding is `guildSilver` of hero.json.
struct ClanRules {
    int foundingHallLevel = 0;
    int longestName = 0;
    int mostTrophiesAsked = 0;
    int highestHallAsked = 0;
    int warsListed = 0;
};
RECORD(ClanRules, foundingHallLevel, longestName, mostTrophiesAsked, highestHallAsked, warsListed);

inline const ClanRules& ClanRulesOf(Realm& realm) {
    return realm.tables.Get<ClanRules>("clan");
}

}  // namespace Orvessa::Keepwright::Server
