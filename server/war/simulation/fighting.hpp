// What soldiers do from tick to tick: fight what is near, and otherwise go on.
#pragma once

#include "server/war/simulation/war.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

/// Blows and wounds become a thing of the past, also when the war is over.
void PassTime(Troops& troops, float seconds);

void MoveSoldiers(War& war, float seconds);

}  // namespace Orvessa::Keepwright::Server::Kharu
