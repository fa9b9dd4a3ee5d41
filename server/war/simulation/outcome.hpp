// Who wins, and when.
#pragma once

#include "server/war/simulation/war.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

/// How much of a side is destroyed, in percent, as its players read it.
int DestroyedPercent(const War& war, int team);

double SecondsLeft(const War& war);

/// Ends the war when a side has no hall left, or the time is up.
void JudgeTheWar(War& war);

}  // namespace Orvessa::Keepwright::Server::Kharu
