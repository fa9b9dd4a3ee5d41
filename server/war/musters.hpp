// What players bring to the war: a copy of their town, their trained troops and their gold.
#pragma once

#include "server/frame/peers.hpp"
#include "server/frame/realm.hpp"
#include "server/war/simulation/setup.hpp"

namespace Orvessa::Keepwright::Server {

const Kharu::Rules& WarRulesOf(Realm& realm);

/// The numbers of army.json, in metres of the war's land.
Kharu::FiguresTable WarFigures(Realm& realm);

/// The town itself loses and gains nothing by the war.
Kharu::Muster MusterOf(Realm& realm, AccountId account);

/// A war among the computer's players, about as strong as a town with that hall. Both sides have
/// the same towns; the same seed gives the same ones.
Kharu::Setup BotWar(Realm& realm, const Kharu::Rules& rules, int hallLevel, std::uint64_t seed);

}  // namespace Orvessa::Keepwright::Server
