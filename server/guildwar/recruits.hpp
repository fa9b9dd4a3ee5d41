// Computer players who look for a clan.
#pragma once

#include "server/clan/clans.hpp"

namespace Orvessa::Keepwright::Server {

/// One without a clan whose hall has this level, or else a new one.
AccountId RecruitOf(Realm& realm, int hallLevel);

/// The clans that a player is in, and in which computers keep him company.
std::vector<ClanId> ClansOfPlayers(Realm& realm);
/// Nobody without a clan is led by one.
bool IsLedByBot(Realm& realm, ClanId clan);

/// One more computer player joins each of those clans, or asks to.
void SendRecruits(Realm& realm);
/// Computer leaders let in whoever has asked.
void AdmitApplicants(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
