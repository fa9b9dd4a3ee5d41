// The supply cart of each side: it drives to a depot near the river, and pays whoever gets it.
#pragma once

#include "server/war/simulation/war.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

/// Chooses where they drive, once the villages stand.
void PlanCarts(War& war);

void DriveCarts(War& war);

}  // namespace Orvessa::Keepwright::Server::Kharu
