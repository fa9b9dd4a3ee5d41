// A player's troops, in the camps and in training.
#pragma once

#include <vector>

#include "data/army.hpp"
#include "net/wire/army.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

/// Every one has its kind's level of research, whenever it was trained.
std::vector<Data::Unit> TroopsOf(Realm& realm, AccountId account);

/// The places in the camps that no troop has or waits for.
int FreeHousing(const Town& town);

/// A troop takes its room in the camps from the moment it is queued.
TrainStatus Train(Town& town, Data::UnitID kind);
bool CancelTraining(Realm& realm, AccountId account, std::int64_t id);
/// Makes all troops ready now. False when none was in training.
bool FinishTraining(Realm& realm, AccountId account);

/// Uses up a troop that is ready. False when the player has no such one.
bool TakeTroop(Realm& realm, AccountId account, std::int64_t id);
/// Ready at once, for nothing, and whether or not the camps have room.
void GiveTroops(Realm& realm, AccountId account, Data::UnitID kind, int count);

/// Raises `ArmyEvents::trained` for each troop that has become ready.
void AnnounceTrained(Realm& realm, AccountId account);

}  // namespace Orvessa::Keepwright::Server
