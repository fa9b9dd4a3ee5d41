// What a player may have its army do. Each gives false, and changes nothing, for what is not
// allowed.
#pragma once

#include "server/war/simulation/war.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

struct ArmySize {
    int squads = 0;
    int men = 0;
};
ArmySize ArmyOf(const War& war, int lord);

/// Whether a building that trains the kind still stands in the lord's home.
bool CanTrain(const War& war, int lord, int kind);

/// Where the lord's next squad stands: side by side with the others before the gate.
MpPoint MusterPlace(const War& war, int lord);

/// Raises a squad there.
bool Buy(War& war, int lord, int kind);

/// Sends a squad to a point, or as near as it can get.
bool Order(War& war, int lord, int squad, MpPoint to);

/// Has a squad look for the way, whoever commands it.
void SendTo(War& war, int squad, MpPoint to);

}  // namespace Orvessa::Keepwright::Server::Kharu
