// Squads that stand in an enemy's village take it down, and towers defend it.
#pragma once

#include "server/war/simulation/war.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

/// Gives every idle squad the next house. A garrison goes back to its post instead.
void LookForWork(War& war, float seconds);

void ShootFromTowers(War& war, float seconds);

}  // namespace Orvessa::Keepwright::Server::Kharu
