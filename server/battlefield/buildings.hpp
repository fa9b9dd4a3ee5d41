// Which structures can be attacked, and how they defend themselves.
#pragma once

#include "server/battlefield/battleground.hpp"

namespace Orvessa::Keepwright::Server {

bool HasBrokenGate(const Battleground& ground, int team);

/// A gate opens to attack when its lane's tower has fallen, an inner tower when a gate has, and a
/// hall when its general is away as well.
void OpenBuildings(Battleground& ground, const std::array<bool, 2>& generalIsAway);

/// Soldiers draw their fire first.
void ShootFromBuildings(Battleground& ground, Field& field);

}  // namespace Orvessa::Keepwright::Server
