// A war between two clans: a day of preparation, a day of attacks, and its verdict.
#pragma once

#include "data/clan.hpp"
#include "server/battle/encounter.hpp"
#include "server/clan/clans.hpp"

namespace Orvessa::Keepwright::Server {

/// A member's place in a running war.
struct WarPost {
    std::int64_t war = 0;
    ClanId clan = 0;
    int position = 0;  ///< from 0, the strongest town first
};

/// The members that a clan sends.
struct WarTeam {
    ClanId clan = 0;
    std::vector<AccountId> members;
};

std::optional<WarPost> WarPostOf(Realm& realm, AccountId account);

/// The running war, with this clan's attacks. Without one, its id is 0.
Data::ClanWar WarOf(Realm& realm, ClanId clan);
/// The running war with both clans, this one first. Without one, its id is 0.
Data::ClanWarData WarView(Realm& realm, ClanId clan);
/// The ended wars as they stood at their end, the latest first, and in each this clan first.
std::vector<Data::ClanWarData> PastWars(Realm& realm, ClanId clan);
/// Only the latest counts.
bool HasLostLastWar(Realm& realm, ClanId clan);

/// Tells every member of both clans.
void DeclareWar(Realm& realm, const WarTeam& first, const WarTeam& second, DateTime start);

/// On the day of battle, across the lines, while the attacker has an attack left.
bool MayAttackInWar(Realm& realm, AccountId attacker, AccountId defender);
/// The attacker keeps the loot, but the defender's stock and trophies are not at stake.
void SettleWarAttack(Realm& realm, Outcome& outcome);

struct ClanReward {
    int xp = 0;
    int trophies = 0;  ///< below 0 for a loss
};

struct WarVerdict {
    ClanReward clan1;
    ClanReward clan2;
};

/// Ends a war that was fought by other rules: pays both clans by its stars, and keeps it in their
/// history. Their records hold the attacks, the first one first.
WarVerdict FileWar(Realm& realm, Data::ClanWarData war);

/// Gives the verdict, trophies and experience of each war whose time is up.
void ConcludeDueWars(Realm& realm);

void InstallWars(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
