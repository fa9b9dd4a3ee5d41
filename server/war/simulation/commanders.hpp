// How the computer commands the army of a lord without a person. It buys and orders as people do.
#pragma once

#include "server/war/simulation/war.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

void CommandForBots(War& war);

}  // namespace Orvessa::Keepwright::Server::Kharu
