// Computer opponents: accounts of nobody, whose towns a raid leaves as they were.
#pragma once

#include <string>

#include "server/battle/town_planner.hpp"

namespace Orvessa::Keepwright::Server {

/// Makes a computer player with a town, a hero, a garrison and an army to match the sketch.
AccountId CreateBot(Realm& realm, const std::string& name, const TownSketch& sketch);

bool IsBot(Realm& realm, AccountId account);

/// The oldest of those whose hall is nearest to this level. Throws when there is none.
AccountId BotNear(Realm& realm, int hallLevel);

/// The seeds "bots", and "siegetarget": the one town that the siege scenario's cells fit.
void InstallBots(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
