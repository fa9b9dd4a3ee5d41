// What players hear of their clan's fights without having asked.
#pragma once

#include <string>

#include "server/guildwar/wars.hpp"

namespace Orvessa::Keepwright::Server {

/// Tells a player now, or not at all.
void TellIfOnline(Realm& realm, AccountId member, const std::string& words);
/// Tells a player now, or else when he returns, also from a fight.
void TellMember(Realm& realm, AccountId member, const std::string& words);

/// Tells the players of this clan's team what the war asks of them at its present stage. Whoever is
/// in a fight reads it once he is home.
void CallToWar(Realm& realm, const GuildWar& war);

/// Whoever comes into the game during a war is called to it, too.
void InstallGuildNews(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
