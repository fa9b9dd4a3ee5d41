// The computer players' part in the guild war: they look for a clan, attack, and strike at the
// bosses.
#pragma once

#include "server/battle/town_planner.hpp"
#include "server/clan/clans.hpp"
#include "server/frame/realm.hpp"
#include "server/guildwar/wars.hpp"

namespace Orvessa::Keepwright::Server {

/// One without a clan whose hall has this level, or else a new one.
AccountId RecruitOf(Realm& realm, int hallLevel);
/// The same, with a town like this.
AccountId RecruitLike(Realm& realm, const TownSketch& town);

/// The clans that a player is in, and in which computers keep him company.
std::vector<ClanId> ClansOfPlayers(Realm& realm);
/// Nobody without a clan is led by one.
bool IsLedByBot(Realm& realm, ClanId clan);

/// One more computer player joins each of those clans, or asks to.
void SendRecruits(Realm& realm);
/// Computer leaders let in whoever has asked.
void AdmitApplicants(Realm& realm);

/// Fights out the attack that is due, if any. They are spread over a war's combat.
void AttackInWars(Realm& realm);

/// Somebody in one of the clans that have a player takes a try at its boss.
void StrikeABoss(Realm& realm);

void InstallGuildCompany(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
