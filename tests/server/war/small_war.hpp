// A war of one village a side on level ground, with round numbers.
#pragma once

#include "server/war/simulation/war.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

/// 160 by 80 metres. The villages are in the middle of the left and the right half, and face each
/// other. A river parts them at x = 80 when there is to be one; it has a ford at z = 10.
WarMap LevelLand(bool hasRiver = false);

/// A hall alone, in the middle of its grid, with 1,000 health.
std::vector<Data::Building> LoneHall();
/// A hall alone within a ring of walls, which has a gate when it is to have one.
std::vector<Data::Building> WalledHall(bool hasGate = false);

/// Nobody is a bot, nobody has troops, and each has 1,000 gold and room for 20 troops. Every
/// soldier has 100 health, and strikes for 10 once a second.
Setup SmallWar(std::vector<Data::Building> town = LoneHall(),
               std::vector<Data::Building> enemyTown = LoneHall());

/// Six swordsmen of a lord at a place.
int RaiseSquad(War& war, int lord, MpPoint at);

/// Until it is over, at most.
void Play(War& war, double seconds);

}  // namespace Orvessa::Keepwright::Server::Kharu
