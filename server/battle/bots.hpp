// Computer opponents: accounts of nobody, whose towns a raid leaves as they were.
#pragma once

#include <string>

#include "server/battle/town_planner.hpp"

namespace Orvessa::Keepwright::Server {

/// Makes a computer player with a town, a hero, a garrison and an army to match the sketch.
AccountId CreateBot(Realm& realm, const std::string& name, const TownSketch& sketch);

bool IsBot(Realm& realm, AccountId account);

/// The hall and the maturity for which a computer's town was made. A player's counts as half grown.
TownSketch SketchOf(Realm& realm, AccountId account);
/// Two towns that are about as hard to take.
bool IsCounterpart(const TownSketch& one, const TownSketch& other);

/// The oldest of those whose hall is nearest to this level. Throws when there is none.
AccountId BotNear(Realm& realm, int hallLevel);

/// The seeds "bots", and "siegetarget": the one town that the siege scenario's cells fit.
void InstallBots(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
