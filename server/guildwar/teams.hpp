// The team that a clan registers for the guild war, and its way to a rival.
#pragma once

#include "server/clan/clans.hpp"

namespace Orvessa::Keepwright::Server {

/// A member of a registered team, and his base on the war map.
struct GuildPost {
    AccountId account = 0;
    int ordersUsed = 0;
};

struct GuildTeam {
    ClanId clan = 0;
    int size = 0;
    DateTime registered;
    std::int64_t war = 0;          ///< 0 while it waits for a rival
    std::vector<GuildPost> posts;  ///< the strongest town first

    const GuildPost* PostOf(AccountId account) const;
};

std::optional<GuildTeam> GuildTeamOf(Realm& realm, ClanId clan);

/// The members of a clan who have been there for long enough and are in no team, in the order of
/// `MembersOf`.
std::vector<AccountId> EligibleMembers(Realm& realm, ClanId clan);

/// The reason why this officer may not register these members; empty when he may.
std::string WhyNoTeam(Realm& realm, AccountId officer, const std::vector<AccountId>& members);
/// Nothing is checked.
void RegisterTeam(Realm& realm, ClanId clan, const std::vector<AccountId>& members);

void AddTeamSchema(Realm& realm);

/// Two waiting teams that are alike go to war.
void PairTeams(Realm& realm);

/// Computer leaders register a team with each player who may fight in it.
void RegisterBotTeams(Realm& realm);
/// For a team that has waited for a while, a clan of computer players musters one like it. Brings
/// in one recruit at a time.
void MusterRivals(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
